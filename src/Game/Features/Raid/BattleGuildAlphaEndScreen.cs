/*
 * Shows the outcome of an attack from the GuildAlphaBattleEndData that RaidReport writes into the
 * battle model, which therefore has to be filled before this screen is enabled. OnEnabled spreads
 * that record over the labels, stars, health bar and card. The button then reports the battle to
 * analytics and moves the end sequence on, while backing out does nothing.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>After an attack on the raid's alpha, won or lost: what it has cost the alpha, and the keys that it has earned.</summary>
public sealed partial class BattleGuildAlphaEndScreen : ResultScreen
{
    private const string StartResult = "start_result";

    [Authored, AnimationNeeds(Parameters = [StartResult])]
    private Animator _animator;

    [Authored] private Label _alphaName;
    [Authored] private Label _damage;
    [Authored] private Label _keys;
    [Authored] private RectTransform _cardAnchor;
    [Authored] private RectTransform _stars;
    [Authored] private AlphaHealthBar _health;
    [Authored] private GameObject _defeatedStatus;

    private DragonCardUI? _cardInstance;

    public void OnClaimButtonClicked()
    {
        if (ApplicationFacade.HasManager<BattleManager>())
        {
            var analytics = ApplicationFacade.GetEventBus<AnalyticsEventBus>();
            (BattleDetails.IsTeamExhausted() ? analytics.BattleLost : analytics.BattleOutOfTurn).Invoke();
            MoveEndSequence();
        }
    }

    /// <summary>The keys are taken with the button.</summary>
    public override void OnBackOut()
    {
    }

    protected override void OnEnabled()
    {
        var (alpha, damage, health, keys) = Battle.GuildAlphaBattleEndData!;
        _animator.SetTrigger(StartResult);
        // Kept across enablings, so that one card is borrowed until OnDestroyed gives it back to
        // the pool.
        _cardInstance ??= RaidDisplay.ShowCard(alpha, _cardAnchor);
        RaidDisplay.ShowStars(_stars, alpha);
        _alphaName.Text = LocalizationUtils.GetDragonName(alpha.Id!);
        // RaidReport doesn't let health fall below 0: 5000 health with 5200 wounds arrives as 0,
        // and the sign is shown.
        _defeatedStatus.Active = health < 1;
        _health.Setup(health, Battle.SetupInfo.AlphaHp, alpha.ClassType);
        (_damage.Text, _keys.Text) = (Numbers.Write(damage), Numbers.Times(keys));
    }

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _cardInstance);
}
