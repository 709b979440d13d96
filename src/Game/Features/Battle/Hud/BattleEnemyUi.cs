using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The plate under an enemy: the turns until it attacks, its bars, and a sign that lights up when it will use its ability.</summary>
public sealed partial class BattleEnemyUi : BattleCharacterUI
{
    [Authored, AnimationNeeds(Parameters = ["attack_ready", "ability_ready", "tick", "shown"])]
    private Animator _attackReadyAnimator;

    [Authored] private Label _countdown;
    [Authored] private Picture _badge;
    [Authored] private Sprite _calmBadge;
    [Authored] private Sprite _alarmBadge;
    [Authored] private GameObject _abilitySign;
    [Authored] private GameObject _focusImage;

    /// <summary>Lies over the enemy's figure, and takes its taps.</summary>
    [Authored] private RectTransform _dragonSelector;
    [Authored] private BattleAbilityInspector _inspector;

    /// <summary>Stays where its template puts it instead of going under the dragon.</summary>
    [Authored] private bool _keepsPlace;

    public int Countdown { get; private set; }

    public bool IsFocused => _focusImage.Active;

    public void Initialize(BattleDragon dragon, EnemyArrival arrival, BattleProjectilesLayer layer)
    {
        var bus = dragon.EventBus;
        PlaceAt(dragon);
        Initialize(dragon, layer, arrival.Stamina, arrival.Shield, arrival.Spirit);
        _abilitySign.Active = dragon.Model.IsAbilityAvailable();
        _inspector.ReadyInspection(dragon, _ => BattleDragonTooltip.Show(dragon));

        Connections.Connect(bus.TurnCountdownChanged, (_, countdown) => SetCountdown(countdown));
        Connections.Connect(bus.Exhausted, _ => Show(false));
        Connections.Connect(bus.Revived, () => Show(true));
        Connections.Connect(dragon.Model.Battle.EventBus.FocusedDragonChanged, focused => _focusImage.Active = focused == (IBattleDragon)dragon);
        dragon.OnCountdownChanged(arrival.Countdown);
        Show(!dragon.IsDown);
    }

    public void OnDragonClicked()
    {
        if (!_inspector.GetButton().IsHeldLongEnough)
        {
            Dragon.EventBus.Clicked.Invoke(Dragon);
        }
    }

    protected override void OnSpiritFullChanged() => _attackReadyAnimator.SetBool("ability_ready", Sliders.IsSpiritFull);

    private void PlaceAt(BattleDragon dragon)
    {
        if (!_keepsPlace)
        {
            var feet = StageSpace.ToStage(dragon.Transform.Position);
            var room = (StageSpace.Size.X - Transform.Size.X) / 2;
            Transform.AnchoredPosition = new Vector2(Math.Clamp(feet.X, -room, room), feet.Y - dragon.PlateDistance);
        }

        var top = StageSpace.ToStage((2 * dragon.HitPosition) - dragon.Transform.Position).Y - Transform.AnchoredPosition.Y;
        _dragonSelector.Size = _dragonSelector.Size with { Y = top - _dragonSelector.AnchoredPosition.Y };
    }

    private void Show(bool isShown)
    {
        _attackReadyAnimator.SetBool("shown", isShown);
        _dragonSelector.GameObject.Active = isShown;
    }

    /// <summary>An enemy that a decoy keeps busy attacks in every turn, and the battle counts on below one.</summary>
    private void SetCountdown(int countdown)
    {
        Countdown = Math.Max(countdown, 1);
        var attacks = Countdown == 1;
        _countdown.Text = Countdown.ToString(CultureInfo.InvariantCulture);
        (_countdown.Style, _badge.Art) = attacks ? ("number", _alarmBadge) : ("value", _calmBadge);
        _attackReadyAnimator.SetBool("attack_ready", attacks);
        _attackReadyAnimator.SetTrigger("tick");
    }
}
