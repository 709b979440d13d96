using Zodireru.Navigation;

namespace Kelvar;

/// <summary>What was on the screen when the back key was pressed.</summary>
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
    int ChangesOnTheirWay = 0);
