/*
 * Fills the shared popup view with one list of a raid, its fighters or its attacks. The caller
 * sets the title key and the list before the popup is shown, as OnShow reads them there; a list
 * left unset is empty. Both handlers go through the same steps.
 */
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Ranks all who have fought in a raid.</summary>
public sealed class AlphaLeaderboardPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string TitleLocalizationKey { get; set; } = "";

    public List<WorldAlphaPlayerDetail.Player> PlayerList { get; set; } = [];

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization(TitleLocalizationKey);
        PopupView.AlphaLeaderboard.Show(PlayerList);
        PopupView.Close.Show();
        // Has to follow the list, whose Show sets its height from the rows it was given.
        RebuildLayout();
    }
}

/// <summary>Tells a raid attack by attack.</summary>
public sealed class AlphaLogPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string TitleLocalizationKey { get; set; } = "";

    public List<WorldAlphaLogEvent.LogEventInfo> LogEventList { get; set; } = [];

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization(TitleLocalizationKey);
        PopupView.AlphaLog.Show(LogEventList);
        PopupView.Close.Show();
        RebuildLayout();
    }
}
