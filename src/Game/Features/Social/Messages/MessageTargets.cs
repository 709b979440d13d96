using AudioSystem;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The places that the buttons of mail, news and interstitials lead to.</summary>
internal static class MessageTargets
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public static void OpenQuest()
    {
        if (!ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests))
        {
            BuildingLockedPopupHandler.Show(Feature.Quests, PlayerModel.GetUnlockLevelForFeature(Feature.Quests));
        }
    }

    public static void OpenBreedery()
    {
        if (ApplicationFacade.GetModel<PlayerModel>().BuildingsState.GetBuildingUnlocked(BuildingType.Breedery))
        {
            Navigation.LoadMenuViewsWith<BreedingView>(removeLoadScreen: true);
        }
    }

    /// <summary>Videos are left to the system, but the game's own pages never are.</summary>
    /// <param name="muteOtherSounds">Keeps the game silent for as long as it shows the page.</param>
    public static void OpenUrl(string? url, bool inGame, bool muteOtherSounds)
    {
        if (!inGame || url == null || url.Contains("youtube", StringComparison.Ordinal))
        {
            UrlUtils.OpenURL(url);
            return;
        }

        var popup = ApplicationFacade.GetResource<WebViewPopupPool>().Get();
        popup.Show(UrlUtils.FindOwnPage(url)?.AbsoluteUri ?? url);
        if (muteOtherSounds)
        {
            LetAudioPlay(false);
            popup.CloseAction += static () => LetAudioPlay(true);
        }
    }

    private static void LetAudioPlay(bool plays)
    {
        if (GameSettings.Settings.MusicEnabled)
        {
            ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled = plays;
        }

        if (GameSettings.Settings.SfxEnabled)
        {
            var audio = ApplicationFacade.GetEventBus<AudioEventBus>();
            ApplicationFacade.GetManager<AudioManager>().SfxEnabled = plays;
            (plays ? audio.SfxEnabled : audio.SfxDisabled).Invoke();
        }
    }
}
