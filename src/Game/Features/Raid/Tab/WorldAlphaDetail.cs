/*
 * Shows one raid battle as a card, the latest or a past one, and turns its buttons into bus
 * events. Setup is the way in: it stores the battle and then has one helper after another fill in
 * the buttons, alpha, status, ranking, timer and clip, and several of them read the stored battle
 * through IsOver. The answer to a claim comes back through OnAlphaEventClaimed, which either hands
 * over to the flight of the key or plays the hide clip. Once that clip has ended,
 * UpdateAlphaDetailView is raised.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.WorldAlphaState;

namespace Kelvar;

/// <summary>The card of one raid: the alpha and its health, the best fighters, and what the player can do.</summary>
public sealed partial class WorldAlphaDetail : Component
{
    public const string ShowAnimName = "Show";
    public const string DefeatedAnimName = "Defeated";
    public const string EscapedAnimName = "Escaped";
    public const string HideAnimName = "Hide";

    private readonly ThrottledBusEvent _startBattleButtonClicked = new(1);
    private readonly ThrottledBusEvent _claimButtonClicked = new(1);

    [Authored] private Label _alphaName;
    [Authored] private RectTransform _stars;
    [Authored] private RectTransform _cardAnchor;
    [Authored] private Picture _wings;
    [Authored] private GameObject _lightning;
    [Authored] private Picture _statusFrame;
    [Authored] private GameObject _stamp;
    [Authored] private Picture _stampFrame;
    [Authored] private Label _stampText;
    [Authored] private Label _statusText;
    [Authored] private Label _endedText;
    [Authored] private TimerComponent _timer;
    [Authored] private TextSlicedSlider _health;
    [Authored] private GameObject _leaderboard;

    /// <summary>Says what the places are for while all are empty.</summary>
    [Authored] private GameObject _awaitsFighters;
    [Authored] private List<WorldAlphaPlayerDetail> _playersDetail = [];
    [Authored] private GameObject _pendingResult;
    [Authored] private GameObject _buttonsZone;
    [Authored] private Button _startButton;
    [Authored] private Button _claimButton;
    [Authored] private Label _claimText;
    [Authored] private GameObject _leaderboardButton;
    [Authored] private GameObject _logButton;
    [Authored] private Color _runningColor;
    [Authored] private Color _defeatedColor;
    [Authored] private Color _escapedColor;
    [Authored] private AudioBundledRef _defeatedSfx;
    [Authored] private AudioBundledRef _escapedSfx;

    [Authored, AnimationNeeds(States = [ShowAnimName, DefeatedAnimName, EscapedAnimName, HideAnimName])]
    private AnimationPlayer _animation;

    private WorldAlphaData.Battle? _battle;
    private DragonCardUI? _cardInstance;
    /// <summary>
    /// The raid and the clip that PlayStateAnimation started last, so that another Setup of the
    /// same raid in the same state doesn't start the clip over.
    /// </summary>
    private (string? Raid, string Clip) _lastAnimPlayed;

    /// <summary>Its raid has been claimed, and it is on its way out.</summary>
    public bool IsLeaving => _animation.IsPlayingClip(HideAnimName);

    private static WorldAlphaEventBus Events => ApplicationFacade.GetEventBus<WorldAlphaEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Needs a battle and throws without one, so Setup has to assign _battle before it calls the
    /// helpers that ask this.
    /// </summary>
    private bool IsOver => _battle!.State is Defeated or Escaped;

    /// <summary>What stands before a time, which follows in gold.</summary>
    public static string GetTimerText(string words) => $"{words} <color=#FFE27A>{{0}}";

    public void Setup(WorldAlphaData.Battle battle, bool pastBattle)
    {
        // SetupAlpha keeps a card that is already there, so one drawn for another raid or another
        // state has to be given back first, or the old picture would stay.
        if (battle.Uuid != _battle?.Uuid || battle.State != _battle?.State)
        {
            ClearCard();
        }

        _battle = battle;
        _logButton.Active = battle.LogEvents is { Count: > 0 };
        SetupMainButton(pastBattle);
        SetupAlpha(battle);
        SetupStatus(battle);
        SetupLeaderboard(battle);
        SetupTimer(battle);
        PlayStateAnimation(battle, pastBattle);
    }

    /// <summary>A full chest has to be opened before there are more keys.</summary>
    public void SetupMainButton(bool pastBattle)
    {
        // A past raid gets null for its state, which matches neither button. The zone itself stays
        // on, because null isn't Pending, but both buttons in it are hidden. The same happens when
        // no battle has been set up yet.
        var state = pastBattle ? null : _battle?.State;
        _buttonsZone.Active = state != Pending;
        _startButton.GameObject.Active = state == InProgress;
        _claimButton.GameObject.Active = state is Defeated or Escaped;
        _claimText.Text = Localize(state == Defeated ? "global_guild_alpha_claim" : "global_guild_continue_button");
        // This depends on the chest and not on the battle, which is why the panel also calls this
        // method by itself after it has redrawn the chest.
        _startButton.Interactable = _claimButton.Interactable = !ApplicationFacade.GetModel<WorldAlphaModel>().IsChestClaimable();
    }

    public void ClearCard() => DragonCardPool.GiveBack(ref _cardInstance);

    /// <summary>
    /// The button is locked at once, so that it can't be pressed again while the card is on its way
    /// out. A defeated raid goes to the panel first, which lets the key fly from this card and then
    /// calls PlayHideAnimation itself; in any other state the card hides right away.
    /// </summary>
    public void OnAlphaEventClaimed()
    {
        _claimButton.Interactable = false;
        if (_battle?.State == Defeated)
        {
            Events.PlayClaimEventAnim.Invoke();
        }
        else
        {
            PlayHideAnimation();
        }
    }

    /// <summary>The answer to a claim may come when the player has left.</summary>
    public void PlayHideAnimation()
    {
        // An inactive card skips the clip and raises at once the event that Hide raises at its
        // end, so the view hears of the claim either way.
        if (IsActiveAndEnabled)
        {
            StartRoutine(Hide());
        }
        else
        {
            Events.UpdateAlphaDetailView.Invoke();
        }
    }

    /// <summary>
    /// The key starts from the player's own row. SetupLeaderboard puts him in the last row when he
    /// ranks below it, so the zero vector is left for a player who isn't in the ranking.
    /// </summary>
    public Vector3 GetStartingKeyPosition() => _playersDetail.Find(static row => row.IsPlayer)?.GetKeyAnchor().Position ?? Vector3.Zero;

    public void StartBattleButtonPressed() => _startBattleButtonClicked.Invoke();

    public void OnClaimButtonPressed() => _claimButtonClicked.Invoke();

    /// <summary>A raid that is being claimed is on its way out.</summary>
    public void TellThatChestIsFull()
    {
        // The same test locks the buttons in SetupMainButton, so the notice comes only when the
        // chest is what stands in the way.
        if (ApplicationFacade.GetModel<WorldAlphaModel>().IsChestClaimable())
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localize("mission_must_collect_content"));
        }
    }

    public void OnShowKeysTooltip() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowWorldAlphaKeysTooltip.Invoke();

    public void OnAlphaPressed()
    {
        if (DragonDatabase.Get().GetDragonById(_battle!.AlphaId) is { } alpha)
        {
            RaidDisplay.Describe(alpha);
        }
    }

    public void OnBestPlayersButtonPressed()
    {
        Navigation.ShowPopup<AlphaLeaderboardPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.PlayerList) = ("global_guild_alpha_best_players", WorldAlphaPlayerDetail.Player.Ranking(_battle!));
    }

    public void OnBattleLogButtonPressed()
    {
        // One log event may give several entries, so they are flattened into a single list, and a
        // battle without a log gives an empty one.
        Navigation.ShowPopup<AlphaLogPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.LogEventList) = ("global_guild_alpha_battle_log", [.. (_battle!.LogEvents ?? []).SelectMany(WorldAlphaLogEvent.LogEventInfo.Of)]);
    }

    protected override void OnCreated()
    {
        _startBattleButtonClicked.Connect(static () => Events.JoinWorldAlphaBattle.Invoke());
        // The battle is read when the event fires and not when it is connected, so this one
        // connection claims whichever raid the card shows by then.
        _claimButtonClicked.Connect(() => Events.ClaimAlphaEvent.Invoke(_battle?.Uuid ?? ""));
    }

    protected override void OnDestroyed() => ClearCard();

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    private void SetupAlpha(WorldAlphaData.Battle battle)
    {
        // The damage can add up to more than the health, so 1200 damage on 1000 health shows as 0
        // and not as -200.
        var health = Math.Max(battle.AlphaHp - battle.TotalDamage, 0);
        _health.GameObject.Active = battle.State != Defeated;
        _health.SetValue(health, Math.Max(battle.AlphaHp, 1));
        _health.SetText(Numbers.OutOf(health, battle.AlphaHp));
        (_lightning.Active, _wings.Color) = (!IsOver, Color.White.WithAlpha(IsOver ? 0.45f : 1));
        // An alpha that isn't in the database leaves the name, stars, bar colour and card as they
        // were; the health and the dimming above don't need it.
        if (DragonDatabase.Get().GetDragonById(battle.AlphaId) is not { } alpha)
        {
            return;
        }

        _alphaName.Text = LocalizationUtils.GetDragonName(battle.AlphaId);
        _health.SetColor(AssetDatabase.GetDragonsCardAssets(alpha.ClassType)?.FrameColor ?? Color.White);
        RaidDisplay.ShowStars(_stars, alpha);
        // A new card is made only when there is none, so repeated updates of the same raid in the
        // same state keep the one they have.
        _cardInstance ??= RaidDisplay.ShowCard(alpha, _cardAnchor, IsOver);
    }

    /// <summary>
    /// A raid that is over gets the stamp and any other the plain status text, and the words go to
    /// whichever of the two is visible. While the raid is pending, its outcome is read from the
    /// damage: 900 on 1000 health says escaped, 1000 or more says defeated.
    /// </summary>
    private void SetupStatus(WorldAlphaData.Battle battle)
    {
        (_stamp.Active, _statusText.GameObject.Active) = (IsOver, !IsOver);
        _statusFrame.Color = _stampFrame.Color = _stampText.Color = !IsOver ? _runningColor : battle.State == Defeated ? _defeatedColor : _escapedColor;
        (IsOver ? _stampText : _statusText).Text = battle.State switch
        {
            InProgress => Localize("global_guild_alpha_bonus_keys"),
            Pending when battle.TotalDamage < battle.AlphaHp => Localize("global_guild_alpha_escaped_pending"),
            Pending => Localize("global_guild_alpha_defeated_pending"),
            Defeated => Localize("global_guild_alpha_defeated_short"),
            Escaped => Localize("global_guild_alpha_escaped_short"),
            _ => "",
        };
    }

    /// <summary>The last row is the player's own when he stands further down. Nobody can take a free place any more once the raid is over.</summary>
    private void SetupLeaderboard(WorldAlphaData.Battle battle)
    {
        (_pendingResult.Active, _leaderboard.Active) = (battle.State == Pending, battle.State != Pending);
        var ranking = WorldAlphaPlayerDetail.Player.Ranking(battle);
        var own = ranking.FindIndex(static fighter => fighter.IsPlayer);
        foreach (var (index, row) in _playersDetail.Index())
        {
            // Only the last row may jump ahead. With five rows its index is 4: a player at
            // position 8 of the list gives Max(4, 8), so his entry is shown there, while one at
            // position 1, or -1 when he isn't in it, leaves entry 4. Past the end of the list the
            // result is null.
            var fighter = ranking.ElementAtOrDefault(row == _playersDetail[^1] ? Math.Max(index, own) : index);
            row.Setup(fighter ?? WorldAlphaPlayerDetail.Player.Nobody);
            // An empty row is hidden only when the raid is over and somebody has fought in it; a
            // raid without any fighters keeps all its empty rows.
            row.GameObject.Active = fighter != null || !IsOver || ranking.Count == 0;
        }

        _awaitsFighters.Active = battle.State == InProgress && ranking.Count == 0;
        _leaderboardButton.Active = ranking.Count > _playersDetail.Count;
    }

    private void SetupTimer(WorldAlphaData.Battle battle)
    {
        var left = battle.EndTimestamp - WorldAlphaModel.Now;
        _endedText.GameObject.Active = IsOver;
        _endedText.Text = GetEndedText(battle);
        _timer.SetTime(IsOver ? 0 : left * TimeModel.MsToSeconds, OnTimeUp, GetTimerText(Localize("global_ends_in")));

        // The battle object itself is set to pending without waiting for the server, so whoever
        // redraws after the event already finds the new state.
        void OnTimeUp()
        {
            battle.State = Pending;
            Events.UpdateAlphaDetailView.Invoke();
        }
    }

    /// <summary>The row of a fighter counts all his keys, also those that he has long had.</summary>
    private static string GetEndedText(WorldAlphaData.Battle battle)
    {
        // The split of the keys is shown only for a defeated raid that the player can still claim;
        // all others just say that they have ended.
        if (battle.State != Defeated || !ApplicationFacade.GetModel<WorldAlphaModel>().IsClaimable(battle))
        {
            return Localize("raid_ended");
        }

        // The total already contains the keys that are still waiting, so they are taken off for
        // the first number: 12 in all with 5 waiting gives 7 and 5.
        var waiting = WorldAlphaUtil.GetBonusKeys(battle, WorldAlphaModel.AccountId, OrvaneConfig.LoadedConfig?.AlphaConfig?.NumParticipationKeys ?? 0);
        var all = battle.Keys?.Find(static entry => entry.AccountId == WorldAlphaModel.AccountId)?.Keys ?? 0;
        return RaidDisplay.Format(Localize("raid_keys_waiting"), all - waiting, waiting);
    }

    /// <summary>A stamp falls once, and only on the first card.</summary>
    private void PlayStateAnimation(WorldAlphaData.Battle battle, bool pastBattle)
    {
        // Running and pending raids share the show clip, so the change from one to the other
        // doesn't count as a new clip and starts nothing.
        var (clip, sound) = battle.State switch
        {
            Defeated => (DefeatedAnimName, _defeatedSfx),
            Escaped => (EscapedAnimName, _escapedSfx),
            _ => (ShowAnimName, null),
        };
        if (!pastBattle && _lastAnimPlayed != (battle.Uuid, clip))
        {
            _lastAnimPlayed = (battle.Uuid, clip);
            _animation.Play(clip);
            ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(sound?.LoadSync());
        }
        else if (!_animation.IsPlayingClip(clip))
        {
            // Past raids and repeated updates come here. They take the final pose without motion
            // or sound, but a clip that is still running is left to finish.
            _animation.SkipToEnd(clip);
        }
    }

    private IEnumerator Hide()
    {
        // Play runs once, as the loop's first step, and IsLeaving then holds until the clip ends.
        // The panel refuses to update for all that time, so the event has to wait until after the
        // loop.
        for (_animation.Play(HideAnimName); IsLeaving;)
        {
            yield return null;
        }

        Events.UpdateAlphaDetailView.Invoke();
    }
}
