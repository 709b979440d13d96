using Zodireru.Navigation;

namespace Kelvar;

/// <summary>What was on the screen when the back key was pressed.</summary>
/// <param name="HasJustCome">Nobody can have read the topmost popup or message yet.</param>
public readonly record struct BackButtonParameters(
    PopupViewBase? ActivePopup,
    NavigationView? ActiveView,
    bool IsHomeViewLoaded,
    bool TutorialActive,
    bool LoadingScreenActive,
    bool TooltipVisible,
    bool DownloadBundleVisible = false,
    bool WebViewVisible = false,
    bool MessageVisible = false,
    bool HasJustCome = false,
    int ChangesOnTheirWay = 0);
