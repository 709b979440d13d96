using System.Collections;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The screens of the hatchery and the breedery, which make a sound while they work.</summary>
public abstract partial class NestingView : BuildingView
{
    [Authored] private AudioEvent _workingSound;

    private int _soundId;
    private bool _isUpgradeWanted;

    protected abstract bool IsWorking { get; }

    public override IEnumerator OnEnterView()
    {
        var audio = ApplicationFacade.GetEventBus<AudioEventBus>();
        Connections.Connect(audio.SfxEnabled, OnStateChanged);
        Connections.Connect(audio.SfxDisabled, StopSound);
        _isUpgradeWanted = false;
        return base.OnEnterView();
    }

    public override IEnumerator OnGainFocus()
    {
        yield return base.OnGainFocus();

        // Who has thought better of paying for the nest isn't asked again on the way back from another screen.
        if (_isUpgradeWanted && !BuildingUtil.IsNestTaken(Building))
        {
            _isUpgradeWanted = false;
            BuildingUtil.ShowUpgradePopup(Building, ValidateUpgrade);
        }
    }

    /// <summary>Takes the player there from elsewhere, and from a battle that he prepares only for a while. A new house is still to be opened, in the village.</summary>
    protected static void Visit<TView>(BuildingType building) where TView : NestingView
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (Player.BuildingsState.IsBuildingNewlyUnlocked(building))
        {
            navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        }
        else if (navigation.Model.CurrentView is BattleInfoView)
        {
            navigation.AddView<TView>();
        }
        else
        {
            navigation.LoadMenuViewsWith<TView>(removeLoadScreen: true);
        }
    }

    /// <summary>A pair or an egg may be on its way into the house. Before that is known, nothing can be said about building there.</summary>
    protected static bool MustWaitForServer()
    {
        var mustWait = ScreenGate.IsDeedOpen;
        if (mustWait)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("global_loading"));
        }

        return mustWait;
    }

    /// <summary>The player empties a nest to have the house upgraded. Once he has seen who came out of it, he needn't look for the upgrade again.</summary>
    protected static void OfferUpgradeAgain()
    {
        if (ApplicationFacade.GetManager<KelvarNavigationManager>().Model.CurrentView is NestingView view)
        {
            view._isUpgradeWanted = true;
        }
    }

    /// <summary>Whether the builder finds room. If not, the player is offered to make some.</summary>
    protected abstract bool ValidateUpgrade();

    protected override void OnStateChanged()
    {
        if (!HasFocus || !IsWorking)
        {
            StopSound();
        }
        else if (_soundId <= 0)
        {
            _soundId = AudioPlayer.Current?.PlayAudioEvent(_workingSound) ?? 0;
        }
    }

    private void StopSound()
    {
        AudioPlayer.Current?.Release(_soundId);
        _soundId = 0;
    }
}
