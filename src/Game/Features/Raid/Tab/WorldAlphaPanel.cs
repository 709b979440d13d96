/*
 * Runs the raid tab: it fills the chest, the main card or the waiting view and the cards of past
 * raids, and plays the flight of collected keys. Show connects the events and draws everything,
 * Close undoes both, and the two update methods redraw in between but do nothing while the tab is
 * inactive. After a claim the latest card decides what follows, and for a defeated raid it raises
 * the event that starts CollectKeys here. An active key object or a leaving card holds
 * UpdateAlphaPanel back, so the claimed raid isn't replaced in the middle of its animation.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The raid tab of the guild screen: the chest, the latest raid or the wait for the next one, and the raids before.</summary>
public sealed partial class WorldAlphaPanel : Component
{
    private const string ShowState = "show";
    private const string EndState = "end";

    private readonly BusConnections _connections = new();
    /// <summary>
    /// Grows to the largest number of past raids shown so far; cards that aren't needed are hidden
    /// and used again later.
    /// </summary>
    private readonly List<WorldAlphaDetail> _pastWorldAlphaDetails = [];

    [Authored] private ScrollView _scroll;
    [Authored] private RectTransform _panelRoot;
    [Authored] private WorldAlphaChestDetail _worldAlphaChestDetail;
    [Authored] private WorldAlphaDetail _latestWorldAlphaDetail;
    [Authored] private WorldAlphaDetailWaiting _latestWorldAlphaWaiting;
    [Authored] private GameObject _worldAlphaMaintenance;
    [Authored] private WorldAlphaDetail _detailTemplate;

    [Authored, AnimationNeeds(States = [ShowState, EndState])]
    private AnimationPlayer _key;

    [Authored] private float _keyAnimTime = 0.7f;

    /// <summary>How far the key swings out on its way, in stage units.</summary>
    [Authored] private Vector2 _keyArc;
    [Authored] private AudioBundledRef _collectKeysSfx;

    private static WorldAlphaModel Model => ApplicationFacade.GetModel<WorldAlphaModel>();

    private static WorldAlphaEventBus Events => ApplicationFacade.GetEventBus<WorldAlphaEventBus>();

    private static int Keys => ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.AlphaKeys);

    public bool IsActive() => GameObject.Active;

    public void Show()
    {
        // Show may be called again without a Close, and without this each handler would then be
        // connected twice and run twice.
        _connections.Dispose();
        _connections.Connect(Events.PlayClaimEventAnim, ShowCollectedKeys);
        _connections.Connect(Events.AlphaEventClaimed, _latestWorldAlphaDetail.OnAlphaEventClaimed);
        _connections.Connect(Events.GuildStorageUpdated, UpdateAlphaPanel);
        // Has to come before the two updates, which both return early while the panel is inactive.
        GameObject.Active = true;
        UpdateAlphaChest();
        UpdateAlphaPanel();
        _scroll.VerticalNormalizedPosition = 1;
    }

    public void Close()
    {
        _connections.Dispose();
        _latestWorldAlphaDetail.ClearCard();
        _latestWorldAlphaWaiting.ClearCard();
        _pastWorldAlphaDetails.ForEach(static card => card.ClearCard());
        // The key goes off along with the panel, since one left active by an interrupted flight
        // would hold UpdateAlphaPanel back after the next Show.
        _key.GameObject.Active = GameObject.Active = false;
    }

    /// <summary>Does nothing while the player is on the way into a raid, or is watching a claim.</summary>
    public void UpdateAlphaPanel()
    {
        if (!IsActive() || Model.LoopState != WorldAlphaLoopState.Inactive || _key.GameObject.Active || _latestWorldAlphaDetail.IsLeaving)
        {
            return;
        }

        var isOn = ApplicationFacade.GetModel<PlayerModel>().IsFeatureAvailable(Feature.Guild_WorldAlpha);
        // With the feature off there is no latest raid, so exactly one of the three views below is
        // active: maintenance, the raid's card or the wait for the next.
        var latest = isOn ? Model.GetLatestBattle() : null;
        _worldAlphaMaintenance.Active = !isOn;
        _latestWorldAlphaDetail.GameObject.Active = latest != null;
        _latestWorldAlphaWaiting.GameObject.Active = isOn && latest == null;
        if (latest != null)
        {
            ApplicationFacade.GetModel<NotificationModel>().UpdateAlphaEventSeen(latest.Uuid ?? "", (int)latest.State);
            _latestWorldAlphaWaiting.ClearCard();
            _latestWorldAlphaDetail.Setup(latest, pastBattle: false);
        }
        else
        {
            _latestWorldAlphaDetail.ClearCard();
            _latestWorldAlphaWaiting.Setup(Model.GetTimeToNextAlpha());
        }

        SetupPastBattles(isOn ? Model.GetPastBattlesToShow() : []);
    }

    public void UpdateAlphaChest()
    {
        if (IsActive())
        {
            _worldAlphaChestDetail.Setup(Keys, Model.GetCurrentChestKeysRequired());
            _latestWorldAlphaDetail.SetupMainButton(pastBattle: false);
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private void SetupPastBattles(List<WorldAlphaData.Battle> battles)
    {
        while (_pastWorldAlphaDetails.Count < battles.Count)
        {
            _pastWorldAlphaDetails.Add(_detailTemplate.Instantiate(_panelRoot));
        }

        foreach (var (index, card) in _pastWorldAlphaDetails.Index())
        {
            // The single equals sign is meant: it switches the card on or off and hands the same
            // value to the condition. With 2 battles and 5 cards, the first two are set up and the
            // other three hidden.
            if (card.GameObject.Active = index < battles.Count)
            {
                card.Setup(battles[index], pastBattle: true);
            }
        }
    }

    private void ShowCollectedKeys()
    {
        if (IsActiveAndEnabled)
        {
            StartRoutine(CollectKeys());
        }
        else
        {
            Events.UpdateAlphaDetailView.Invoke();
        }
    }

    /// <summary>The key out there keeps the panel as it is, also from the player who looks elsewhere meanwhile.</summary>
    private IEnumerator CollectKeys()
    {
        _key.GameObject.Active = true;
        // The finally block also runs when the routine is disposed halfway, so the key doesn't
        // stay on and block the updates.
        try
        {
            yield return PlayCollectKeys();
        }
        finally
        {
            _key.GameObject.Active = false;
        }

        // Raised only after the key is off, because UpdateAlphaPanel ignores calls while it is
        // active.
        Events.UpdateAlphaDetailView.Invoke();
    }

    private IEnumerator PlayCollectKeys()
    {
        ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(_collectKeysSfx.LoadSync());
        // The start is taken while the card is still in place, since the key leaves from the
        // player's row on it.
        var start = _key.Transform.Position = _latestWorldAlphaDetail.GetStartingKeyPosition();
        for (_key.Play(ShowState); _key.IsPlaying;)
        {
            yield return null;
        }

        // This starts a routine of its own, so the card hides while the key is already flying.
        _latestWorldAlphaDetail.PlayHideAnimation();
        for (var time = 0f; time < 1;)
        {
            // Capped at 1, so the last step puts the key exactly on the chest before the loop
            // ends.
            time = Math.Min(time + (FrameTime.DeltaTime / _keyAnimTime), 1);
            var way = Easing.Apply(Ease.Smooth, time);
            // The target is read anew in each frame, so the key follows the chest if it moves. The
            // sine is 0 at both ends and 1 halfway, which bends the path by the full arc in the
            // middle and leaves start and landing untouched.
            _key.Transform.Position = Vector3.Lerp(start, _worldAlphaChestDetail.GetKeyAnchor().Position, way)
                + new Vector3(_keyArc * MathF.Sin(way * MathF.PI) / StageSpace.UnitsPerWorldUnit, 0);
            yield return null;
        }

        // Counts from the number on screen to the player's present amount, which the controller
        // has already raised before it announced the claim.
        _worldAlphaChestDetail.PlayGainKeyAnim(_worldAlphaChestDetail.KeyAmount, Keys, Model.GetCurrentChestKeysRequired());
        for (_key.Play(EndState); _key.IsPlaying;)
        {
            yield return null;
        }
    }
}
