using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The plate under an enemy: the turns until it attacks, its bars, and a sign that lights up when it will use its ability.</summary>
public sealed partial class BattleEnemyUi : BattleCharacterUI
{
    [Authored, AnimationNeeds(Parameters = ["attack_ready", "ability_ready", "tick", "strike", "shown"])]
    private Animator _attackReadyAnimator;

    [Authored] private Label _countdown;
    [Authored] private Picture _badge;
    [Authored] private Sprite _calmBadge;
    [Authored] private Sprite _alarmBadge;
    [Authored] private GameObject _abilitySign;
    [Authored] private GameObject? _signTouch;
    [Authored] private GameObject _focusImage;

    [Authored] private BattleDragonSelector _dragonSelector;

    /// <summary>Leaders as small as their friends have a plate of the same size, but a golden one.</summary>
    [Authored] private Picture? _plate;
    [Authored] private Sprite? _leaderPlate;

    /// <summary>By how much the bars are longer where no ability sign stands at their end.</summary>
    [Authored] private float _signRoom;

    /// <summary>Stays where its template puts it instead of going under the dragon.</summary>
    [Authored] private bool _keepsPlace;

    public int Countdown { get; private set; }

    public void Initialize(BattleDragonVisualData visualData, BattleDragon dragon, EnemyArrival arrival, BattleProjectilesLayer layer)
    {
        var bus = dragon.EventBus;
        RepositionUi(dragon);
        Initialize(visualData, dragon, layer, arrival.Stamina, arrival.Shield, arrival.Spirit);
        _abilitySign.Active = dragon.Model.IsAbilityAvailable();
        if (!_abilitySign.Active)
        {
            _signTouch?.Active = false;
            Sliders.Lengthen(_signRoom);
        }

        if (dragon.Model.Type.IsBossCharacter())
        {
            _plate?.Art = _leaderPlate;
        }

        _dragonSelector.Initialize(dragon);

        Connections.Connect(bus.TurnCountdownChanged, (_, countdown) => SetCountdown(countdown));
        Connections.Connect(bus.ProjectileFired, (_, _) => _attackReadyAnimator.SetTrigger("strike"));
        Connections.Connect(bus.Exhausted, _ => Show(false));
        Connections.Connect(bus.Revived, () => Show(true));
        dragon.OnCountdownChanged(arrival.Countdown);
        Show(!dragon.IsDown);
    }

    /// <summary>Has all drawn ahead that the plate of an enemy will show.</summary>
    public void Prepare(BattleDragonModel enemy)
    {
        Sprites.Prepare(GameObject);
        if (_leaderPlate is not null && enemy.Type.IsBossCharacter())
        {
            Sprites.Prepare(_leaderPlate);
        }
    }

    public void SetFocused(bool isFocused) => _focusImage.Active = isFocused;

    protected override void OnEffectsChanged()
    {
        base.OnEffectsChanged();
        ShowCharge();
        ShowTurn();
    }

    protected override void SpiritMaxed() => ShowCharge();

    protected override void SpiritUnmaxed() => ShowCharge();

    private void ShowCharge() => _attackReadyAnimator.SetBool("ability_ready", Sliders.IsSpiritFull && !IsLocked);

    private void RepositionUi(BattleDragon dragon)
    {
        if (!_keepsPlace)
        {
            var feet = StageSpace.ToStage(dragon.Transform.Position);
            var room = (StageSpace.Size.X - Transform.Size.X) / 2;
            Transform.AnchoredPosition = new Vector2(Math.Clamp(feet.X, -room, room), feet.Y - dragon.PlateDistance);
        }

        var top = StageSpace.ToStage((2 * dragon.HitPosition) - dragon.Transform.Position).Y - Transform.AnchoredPosition.Y;
        _dragonSelector.ReachUpTo(top / Transform.LocalScale.Y);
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
        ShowTurn();
        _attackReadyAnimator.SetTrigger("tick");
    }

    /// <summary>Whoever is stunned counts on only when he wakes.</summary>
    private void ShowTurn()
    {
        var moves = Countdown + (Icons.Types.Contains(DragonBehaviourType.Stun) ? Dragon.Model.TurnsStunned : 0);
        _countdown.Text = moves.ToString(CultureInfo.InvariantCulture);
        (_countdown.Style, _badge.Art) = moves == 1 ? ("number", _alarmBadge) : ("value", _calmBadge);
        _attackReadyAnimator.SetBool("attack_ready", moves == 1);
    }
}
