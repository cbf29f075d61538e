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

template <class Code>
std::optional<Key> FindKeyByCode(const std::map<Code, Key>& keys, Code code) {
    const auto entry = keys.find(code);
    if (entry == keys.end()) return {};
    return entry->second;
}

std::optional<Key> FindKey(const SDL_Keysym& pressed) {
    static const std::map<SDL_Keycode, Key> keysByName = {
        {SDLK_ESCAPE, Key::Escape}, {SDLK_RETURN, Key::Enter}, {SDLK_BACKSPACE, Key::Backspace}, {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},     {SDLK_LEFT, Key::Left},    {SDLK_RIGHT, Key::Right}};
    // Movement keys depend on their position, not on the keyboard's layout.
    static const std::map<SDL_Scancode, Key> keysByPosition = {
        {SDL_SCANCODE_W, Key::W}, {SDL_SCANCODE_A, Key::A}, {SDL_SCANCODE_S, Key::S}, {SDL_SCANCODE_D, Key::D}};
    const std::optional<Key> key = FindKeyByCode(keysByName, pressed.sym);
    return key ? key : FindKeyByCode(keysByPosition, pressed.scancode);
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
    const bool isAltHeld = pressed.mod & KMOD_ALT;
    const bool isControlHeld = pressed.mod & KMOD_CTRL;
    const bool isShiftHeld = pressed.mod & KMOD_SHIFT;
    const bool isFullScreenKey = pressed.sym == SDLK_F11 || (isAltHeld && pressed.sym == SDLK_RETURN);
    const bool isPasteKey = (isControlHeld && IsKeyV(pressed)) || (isShiftHeld && pressed.sym == SDLK_INSERT);
    if (isFullScreenKey) WindowSize::ToggleFullScreen(window);
    else if (isPasteKey) Paste();
    return isFullScreenKey || isPasteKey;
}

void HandleKey(const SDL_KeyboardEvent& event) {
    const bool isDown = event.state == SDL_PRESSED;
    const bool isRepeated = event.repeat != 0;
    const bool isShortcut = isDown && !isRepeated && HandleShortcut(event.keysym);
    if (isShortcut) return;
    const std::optional<Key> key = FindKey(event.keysym);
    const bool isIgnored = !key || (isRepeated && key != Key::Backspace);
    if (isIgnored) return;
    if (isDown) Input::HandleKeyDown(*key);
    else Input::HandleKeyUp(*key);
}

// Enables text input only while a text field is focused. Otherwise, input methods would intercept the movement keys.
void UpdateTextInput() {
    const bool isTextInputNeeded = TextField::GetFocused() != nullptr;
    const bool isTextInputActive = SDL_IsTextInputActive();
    if (isTextInputNeeded && !isTextInputActive) {
        SDL_StartTextInput();
    } else if (!isTextInputNeeded && isTextInputActive) {
        TextField::CommitComposition();
        SDL_StopTextInput();
    }
}

void HandleWheel(const SDL_MouseWheelEvent& event) {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    MouseWheel::ScrollAt(ToScreen(event.windowID, x, y), event.preciseY != 0 ? -event.preciseY : event.preciseX);
}

// Ends the game normally when its terminal is closed: turns SIGHUP into SIGTERM, which SDL reports as a quit event.
void QuitWhenTerminalCloses() {
    auto previousHandler = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (previousHandler == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // keep ignoring it, as with nohup
}

Bitmap PaintIcon(const PictureRecipe& recipe) {
    constexpr int size = 128;
    const Rect wholeBitmap{0, 0, size, size};
    Bitmap icon(size, size);
    recipe.Paint(icon, wholeBitmap, /*zoom=*/1, /*origin=*/{0, 0});
    return icon;
}

void SetWindowIcon(const Bitmap& icon) {
    constexpr int bytesPerPixel = 4, bitsPerPixel = 32;
    std::vector<uint8_t> pixels = icon.ToRgbaBytes(AlphaFormat::Straight);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), icon.W, icon.H, bitsPerPixel,
                                                              icon.W * bytesPerPixel, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void HandleWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_LOST:
            App::SetFocus(false);
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            App::SetFocus(true);
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            App::Minimise();
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
            App::MoveToForeground();
            break;
    }
}

bool IsMouse(Uint32 deviceId) { return deviceId != SDL_TOUCH_MOUSEID; }  // touches also arrive as finger events

void HandleMouseButton(const SDL_MouseButtonEvent& event) {
    const bool isLeftMouseButton = IsMouse(event.which) && event.button == SDL_BUTTON_LEFT;
    if (!isLeftMouseButton) return;
    const bool isPressed = event.type == SDL_MOUSEBUTTONDOWN;
    if (isPressed) Input::HandleFingerDown(MouseFinger, ToScreen(event.windowID, event.x, event.y));
    else Input::HandleFingerUp(MouseFinger);
}

void HandleMouseMotion(const SDL_MouseMotionEvent& event) {
    if (IsMouse(event.which)) Input::HandleFingerMove(MouseFinger, ToScreen(event.windowID, event.x, event.y));
}

void HandleFinger(const SDL_TouchFingerEvent& event) {
    const int fingerId = int(event.fingerId);
    const Point position = ToScreen(event.x, event.y);
    if (event.type == SDL_FINGERDOWN) Input::HandleFingerDown(fingerId, position);
    else if (event.type == SDL_FINGERMOTION) Input::HandleFingerMove(fingerId, position);
    else Input::HandleFingerUp(fingerId);
}

void HandleTextComposition(const SDL_TextEditingEvent& event) {
    if (TextField* field = TextField::GetFocused()) field->SetComposition(event.text);
}

void HandleEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            App::Quit();
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            App::MoveToBackground();
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            App::MoveToForeground();
            break;
        case SDL_WINDOWEVENT:
            HandleWindowEvent(event.window);
            break;
        case SDL_MOUSEWHEEL:
            HandleWheel(event.wheel);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            HandleKey(event.key);
            break;
        case SDL_TEXTINPUT:
            Input::TypeText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            HandleTextComposition(event.edit);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            HandleMouseButton(event.button);
            break;
        case SDL_MOUSEMOTION:
            HandleMouseMotion(event.motion);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            HandleFinger(event.tfinger);
            break;
    }
}

void SetVideoHints(const char* title) {
    SDL_SetHint(SDL_HINT_APP_NAME, title);
    setenv("SDL_VIDEO_X11_WMCLASS", title, /*overwrite=*/0);
    setenv("SDL_VIDEO_WAYLAND_WMCLASS", title, /*overwrite=*/0);
    // Do not block the screen saver or the effects of other windows.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // enables OpenGL on displays without GLX
}

// Whether SDL has found a display. Without a display, SDL selects an invisible driver.
bool HasDisplay() {
    const std::string driver = SDL_GetCurrentVideoDriver();
    const bool isDriverInvisible = driver == "offscreen" || driver == "dummy";
    const bool isDriverRequested = std::getenv("SDL_VIDEODRIVER") != nullptr;
    return !isDriverInvisible || isDriverRequested;
}
}  // namespace

namespace Window {
bool Open(const char* title, const std::string& windowSettingsPath) {
    SetVideoHints(title);
    const bool isVideoInitialized = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (!isVideoInitialized || !HasDisplay()) return false;
    sizeFilePath = windowSettingsPath;
    const WindowSize::Size size = WindowSize::LoadInitialSize(sizeFilePath);
    window = Renderer::OpenWindow(title, size.Width, size.Height);
    if (!window) return false;
    WindowSize::RestoreWindowMode(window, sizeFilePath);
    const std::optional<PictureRecipe> iconRecipe = RecipeBook("assets/icon").FindRecipe("Icon");
    if (iconRecipe) SetWindowIcon(PaintIcon(*iconRecipe));
    QuitWhenTerminalCloses();
    return true;
}

void Close() {
    if (window) WindowSize::SaveWindowSize(window, sizeFilePath);
}

bool IsOpen() { return window; }

bool HasPhysicalKeyboard() { return window && !SDL_HasScreenKeyboardSupport(); }

void WaitForNextStepAndProcessInput() {
    UpdateTextInput();
    SDL_Delay(Uint32(framePacer.ScheduleStepAndGetDelay(Clock::GetRealDeviceUptime()) * 1000));
    if (framePacer.WasSuspended()) App::HandleDeviceWakeUp();  // before the input, because it releases all fingers
    SDL_Event event;
    while (SDL_PollEvent(&event)) HandleEvent(event);
}

bool ShouldDrawFrame() { return framePacer.ShouldDrawFrame(Clock::GetRealDeviceUptime()); }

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
