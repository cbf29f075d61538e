#include "engine/Window.h"

#include <SDL2/SDL.h>

#include <csignal>
#include <filesystem>

#include "engine/App.h"
#include "engine/FramePacer.h"
#include "engine/WindowSize.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/pictures/RecipeBook.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Input.h"
#include "engine/screen/MouseWheel.h"
#include "engine/screen/TextField.h"

namespace {
FramePacer framePacer;
SDL_Window* window = nullptr;
std::string sizeFilePath;
constexpr int MouseFinger = 1000;  // finger ID of the mouse
constexpr int IconPixels = 128;

// Converts a position in the window, from 0 to 1 on both axes, to screen coordinates.
Point ToScreen(float x, float y) {
    Vec size = Renderer::GetScreenSize();
    return {x * size.X, y * size.Y};
}
Point ToScreen(Uint32 window, int x, int y) {
    int w = 1, h = 1;
    SDL_GetWindowSize(SDL_GetWindowFromID(window), &w, &h);
    return ToScreen(float(x) / float(w), float(y) / float(h));
}

std::optional<Key> FindKey(const SDL_Keysym& pressed) {
    static const std::map<SDL_Keycode, Key> keysByCode = {
        {SDLK_ESCAPE, Key::Escape}, {SDLK_RETURN, Key::Enter}, {SDLK_BACKSPACE, Key::Backspace}, {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},     {SDLK_LEFT, Key::Left},    {SDLK_RIGHT, Key::Right}};
    // Movement keys depend on their position, not on the keyboard's layout.
    static const std::map<SDL_Scancode, Key> keysByPosition = {
        {SDL_SCANCODE_W, Key::W}, {SDL_SCANCODE_A, Key::A}, {SDL_SCANCODE_S, Key::S}, {SDL_SCANCODE_D, Key::D}};
    if (auto byCode = keysByCode.find(pressed.sym); byCode != keysByCode.end()) return byCode->second;
    if (auto byPosition = keysByPosition.find(pressed.scancode); byPosition != keysByPosition.end())
        return byPosition->second;
    return {};
}

// Pastes the clipboard. Removes surrounding blanks, which are often copied by mistake.
void Paste() {
    char* copied = SDL_GetClipboardText();
    std::string_view text = copied, blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    Input::TypeText(text.substr(0, text.find_last_not_of(blanks) + 1));
    SDL_free(copied);
}

// Whether the key is V. On keyboards without Latin letters, the position of the key decides.
bool IsKeyV(const SDL_Keysym& pressed) {
    bool isLatin = pressed.sym < 128;
    return pressed.sym == SDLK_v || (!isLatin && pressed.scancode == SDL_SCANCODE_V);
}

// Executes a keyboard shortcut of the window: full screen or paste. Returns false if the key is not a shortcut.
bool HandleShortcut(const SDL_Keysym& pressed) {
    bool alt = pressed.mod & KMOD_ALT, control = pressed.mod & KMOD_CTRL, shift = pressed.mod & KMOD_SHIFT;
    if (pressed.sym == SDLK_F11 || (alt && pressed.sym == SDLK_RETURN)) {
        WindowSize::ToggleFullScreen(window);
        return true;
    }
    if ((control && IsKeyV(pressed)) || (shift && pressed.sym == SDLK_INSERT)) {
        Paste();
        return true;
    }
    return false;
}

void HandleKey(const SDL_KeyboardEvent& event) {
    bool isDown = event.state == SDL_PRESSED;
    if (isDown && !event.repeat && HandleShortcut(event.keysym)) return;
    auto key = FindKey(event.keysym);
    if (!key || (event.repeat && key != Key::Backspace)) return;
    if (isDown) Input::HandleKeyDown(*key);
    else Input::HandleKeyUp(*key);
}

// Enables text input only while a text field is focused. Otherwise, input methods would intercept the movement keys.
void EnableTextInput(bool on) {
    if (on == bool(SDL_IsTextInputActive())) return;
    if (on) return SDL_StartTextInput();
    TextField::CommitComposition();
    SDL_StopTextInput();
}

void HandleWheel(const SDL_MouseWheelEvent& event) {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    MouseWheel::ScrollAt(ToScreen(event.windowID, x, y), event.preciseY != 0 ? -event.preciseY : event.preciseX);
}

// Ends the game normally when its terminal is closed: turns SIGHUP into SIGTERM, which SDL reports as a quit event.
void QuitWithTerminal() {
    auto previousHandler = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (previousHandler == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // keep ignoring it, as with nohup
}

void SetIcon() {
    std::optional<PictureRecipe> icon = RecipeBook("assets/icon").FindRecipe("Icon");
    if (!icon) return;
    Bitmap bitmap(IconPixels, IconPixels);
    icon->Paint(bitmap, {0, 0, IconPixels, IconPixels}, 1, {});
    std::vector<uint8_t> bytes = bitmap.ToRgbaBytes(AlphaFormat::Straight);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), IconPixels, IconPixels, 32, IconPixels * 4,
                                                              SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void HandleWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return App::SetFocus(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return App::SetFocus(true);
        case SDL_WINDOWEVENT_MINIMIZED:
            return App::Minimise();
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
            return App::SetInBackground(false);
    }
}

void HandleEvent(const SDL_Event& event) {
    auto isMouse = [](Uint32 which) { return which != SDL_TOUCH_MOUSEID; };  // touches also arrive as finger events
    switch (event.type) {
        case SDL_QUIT:
            return App::Quit();
        case SDL_APP_WILLENTERBACKGROUND:
            return App::SetInBackground(true);
        case SDL_APP_DIDENTERFOREGROUND:
            return App::SetInBackground(false);
        case SDL_WINDOWEVENT:
            return HandleWindowEvent(event.window);
        case SDL_MOUSEWHEEL:
            return HandleWheel(event.wheel);
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return HandleKey(event.key);
        case SDL_TEXTINPUT:
            return Input::TypeText(event.text.text);
        case SDL_TEXTEDITING:
            if (TextField* field = TextField::GetFocused()) field->SetComposition(event.edit.text);
            return;
        case SDL_MOUSEBUTTONDOWN:
            if (isMouse(event.button.which) && event.button.button == SDL_BUTTON_LEFT)
                Input::HandleFingerDown(MouseFinger, ToScreen(event.button.windowID, event.button.x, event.button.y));
            return;
        case SDL_MOUSEMOTION:
            if (isMouse(event.motion.which))
                Input::HandleFingerMove(MouseFinger, ToScreen(event.motion.windowID, event.motion.x, event.motion.y));
            return;
        case SDL_MOUSEBUTTONUP:
            if (isMouse(event.button.which) && event.button.button == SDL_BUTTON_LEFT)
                Input::HandleFingerUp(MouseFinger);
            return;
        case SDL_FINGERDOWN:
            return Input::HandleFingerDown(int(event.tfinger.fingerId), ToScreen(event.tfinger.x, event.tfinger.y));
        case SDL_FINGERMOTION:
            return Input::HandleFingerMove(int(event.tfinger.fingerId), ToScreen(event.tfinger.x, event.tfinger.y));
        case SDL_FINGERUP:
            return Input::HandleFingerUp(int(event.tfinger.fingerId));
    }
}
}  // namespace

namespace Window {
bool Open(const char* title, const std::string& savedSizePath) {
    SDL_SetHint(SDL_HINT_APP_NAME, title);
    for (const char* variable : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) setenv(variable, title, false);
    // Do not block the screen saver or the effects of other windows.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // enables OpenGL on displays without GLX
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    std::string driver = SDL_GetCurrentVideoDriver();
    bool isDriverSpecified = std::getenv("SDL_VIDEODRIVER");
    // SDL selects one of these drivers if there is no display.
    if (!isDriverSpecified && (driver == "offscreen" || driver == "dummy")) return false;
    sizeFilePath = savedSizePath;
    auto [width, height] = WindowSize::LoadInitialSize(sizeFilePath);
    window = Renderer::OpenWindow(title, width, height);
    if (!window) return false;
    WindowSize::RestoreWindowMode(window, sizeFilePath);
    SetIcon();
    QuitWithTerminal();
    return true;
}

void Close() {
    if (window) WindowSize::SaveWindowSize(window, sizeFilePath);
}

bool IsOpen() { return window; }

bool HasKeyboard() { return window && !SDL_HasScreenKeyboardSupport(); }

void ProcessInputAndWaitForNextStep() {
    SDL_Event event;
    EnableTextInput(TextField::GetFocused());
    while (SDL_PollEvent(&event)) HandleEvent(event);
    SDL_Delay(Uint32(framePacer.ScheduleNextStep(Clock::GetUnsimulatedUptime()) * 1000));
    if (framePacer.WasSuspended()) App::HandleDeviceWakeUp();
}

bool ShouldDrawFrame() { return framePacer.ShouldDrawFrame(Clock::GetUnsimulatedUptime()); }

void OpenWebPage(const std::string& address) {
    bool isFile = address.find("://") == std::string::npos;
    std::string url = isFile ? "file://" + std::filesystem::absolute(address).string() : address;
    Log("[Window] opens " + address);
    if (window && SDL_OpenURL(url.c_str()) != 0) LogError("[Window] cannot open " + address + ": " + SDL_GetError());
}

void CopyToClipboard(const std::string& text) {
    if (window) SDL_SetClipboardText(text.c_str());
}

std::vector<std::string> GetPreferredLanguages() {
    std::vector<std::string> codes;
    SDL_Locale* locales = SDL_GetPreferredLocales();
    for (SDL_Locale* locale = locales; locale && locale->language; locale++) codes.push_back(locale->language);
    SDL_free(locales);
    return codes;
}
}  // namespace Window
