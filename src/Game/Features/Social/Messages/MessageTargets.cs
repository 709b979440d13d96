using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The places that the buttons of mail, news and interstitials lead to.</summary>
internal static class MessageTargets
{
    public static void OpenQuest() => TieredQuestView.TryOpen();

    public static void OpenBreedery()
    {
        if (ApplicationFacade.GetModel<PlayerModel>().BuildingsState.GetBuildingUnlocked(BuildingType.Breedery))
        {
            BreedingView.Visit();
        }
        else
        {
            BuildingLockedPopupHandler.Show(BuildingType.Breedery);
        }
    }

    /// <summary>The game can only show its own pages; all others are left to the system.</summary>
    /// <param name="muteOtherSounds">Keeps the game silent for as long as it shows the page.</param>
    public static void OpenUrl(string? url, bool inGame, bool muteOtherSounds)
    {
        if (!inGame || UrlUtils.FindOwnPage(url) is not { } page)
        {
            WebAddress.Open(url);
            return;
        }

        var popup = ApplicationFacade.GetResource<WebViewPopupPool>().Get();
        popup.Show(page.AbsoluteUri);
        if (muteOtherSounds)
        {
            popup.CloseAction += LeasedSwitch.HoldAll([ApplicationFacade.GetManager<GlobalMusicManager>().Silence, ApplicationFacade.GetManager<AudioManager>().Silence]).Dispose;
        }
    }
}
