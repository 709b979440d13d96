using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The plate under an enemy: the turns until it attacks, and its bars.</summary>
public sealed partial class BattleEnemyUi : BattleCharacterUI
{
    [Authored, AnimationNeeds(Parameters = ["ability_ready", "strike", "pointed_out", "shown"])]
    private Animator _animator;

    [Authored] private TurnBadge _turn;

    /// <summary>Shines around the plate of who strikes, and around the turns beside it.</summary>
    [Authored] private Picture? _strikeMark;
    [Authored] private Sprite? _strikeMarkWithoutTurns;

    /// <summary>An empty place beside the bar would look like health that is lost.</summary>
    [Authored] private float _roomOfTurns = 36;

    [Authored] private GameObject _focusImage;

    /// <summary>An enemy that the player has chosen is framed otherwise than one whom chance has picked, or that would look like advice.</summary>
    [Authored] private Picture? _focusFrame;
    [Authored] private Sprite? _chosenFrame;
    [Authored] private Sprite? _drawnFrame;

    /// <summary>None for a great dragon, who has nobody beside him.</summary>
    [Authored] private GameObject? _targetWord;

    [Authored] private BattleDragonSelector _dragonSelector;

    /// <summary>Leaders as small as their friends have a plate of the same size, but a golden one.</summary>
    [Authored] private Picture? _plate;
    [Authored] private Sprite? _leaderPlate;

    /// <summary>Stays where its template puts it instead of going under the dragon.</summary>
    [Authored] private bool _keepsPlace;

    /// <summary>What the enemy will do next, as far as it has been shown.</summary>
    public EnemyTurn Turn => _turn.Turn;

    public void Initialize(BattleDragonVisualData visualData, BattleDragon dragon, EnemyArrival arrival, BattleProjectilesLayer layer)
    {
        var bus = dragon.EventBus;
        RepositionUi(dragon);

        // In the first battle the numbers come with the lesson that tells of them, and no signs of abilities, which nobody has explained yet.
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        _turn.GameObject.Active = !tutorials.IsInBasicTutorial() || tutorials.IsAtStepOrAfter(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepWatchAbility);
        if (!_turn.GameObject.Active)
        {
            _strikeMark?.Art = _strikeMarkWithoutTurns;
            Sliders.GrowToTheLeft(_roomOfTurns);
        }

        Initialize(visualData, dragon, layer, arrival.Stamina, arrival.Shield, arrival.Spirit);
        if (dragon.Model.Type.IsBossCharacter())
        {
            _plate?.Art = _leaderPlate;
        }

        _dragonSelector.Initialize(dragon);

        _turn.Initialize(dragon.Model, tellsDeed: !tutorials.IsInBasicTutorial() || tutorials.IsAtStepOrAfter(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapNode2));

        Connections.Connect(bus.TurnCountdownChanged, (_, _) => TurnPassed());
        Connections.Connect(bus.SpiritChanged, _ => NoticeHaste());
        Connections.Connect(bus.ProjectileFired, (_, _) => _animator.SetTrigger("strike"));
        Connections.Connect(bus.AbilityVfxTriggered, () => _animator.SetTrigger("strike"));
        Connections.Connect(bus.PointedOut, () => _animator.SetTrigger("pointed_out"));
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

    /// <summary>The upper edge of the mark of whom abilities hit, in stage units, also while he doesn't bear it. The lower one lies among the other signs.</summary>
    public Rect TopOfFocus
    {
        get
        {
            const float edge = 40;
            var frame = StageSpace.ToStage(_focusImage.Transform, _focusImage.Transform.Rect);
            return Rect.FromCorners(frame.Min with { Y = frame.Max.Y - edge }, frame.Max);
        }
    }

    /// <summary>Whether it bears the mark of whom abilities hit.</summary>
    public bool IsFocused => _focusImage.Active;

    public void SetFocused(bool isFocused)
    {
        _focusImage.Active = isFocused && !Dragon.IsDown;
        _targetWord?.Active = _focusImage.Active;
        _focusFrame?.Art = Dragon.Model.Battle.BattleSystem.FocusedDragon == Dragon.Model ? _chosenFrame : _drawnFrame;
    }

    protected override void OnEffectsChanged()
    {
        base.OnEffectsChanged();
        ShowCharge();
    }

    protected override void ShowOutlook()
    {
        base.ShowOutlook();
        Sliders.ShowComingLoss();
        ShowTurn();
    }

    /// <summary>Whoever has just been charged strikes nobody before it casts.</summary>
    protected override void SpiritMaxed()
    {
        ShowCharge();
        ShowTurn();
    }

    protected override void SpiritUnmaxed()
    {
        ShowCharge();
        ReviewOutlook();
    }

    private void ShowCharge() => _animator.SetBool("ability_ready", Sliders.IsSpiritFull && !IsLocked);

    private void RepositionUi(BattleDragon dragon)
    {
        if (!_keepsPlace)
        {
            var feet = StageSpace.ToStage(dragon.Transform.Position);
            var room = (StageSpace.Size.X - Transform.Size.X) / 2;
            Transform.AnchoredPosition = new Vector2(Math.Clamp(feet.X, -room, room), feet.Y - dragon.PlateDistance);
            Frame((feet - Transform.AnchoredPosition) / Transform.LocalScale.Y, dragon.Extent / Transform.LocalScale.Y);
        }

        var top = StageSpace.ToStage((2 * dragon.HitPosition) - dragon.Transform.Position).Y - Transform.AnchoredPosition.Y;
        _dragonSelector.ReachUpTo(top / Transform.LocalScale.Y);
    }

    /// <summary>Those who stand behind have their plates above this figure. An upper corner of its mark that lay behind one of them would look broken.</summary>
    public void LowerFocusBelow(IEnumerable<BattleEnemyUi> others)
    {
        const float corner = 48;
        const float gap = 14;
        if (_keepsPlace)
        {
            return;
        }

        var frame = StageSpace.ToStage(_focusImage.Transform, _focusImage.Transform.Rect);
        var top = frame.Max.Y;
        foreach (var plate in others.Where(other => other.Transform.AnchoredPosition.Y > Transform.AnchoredPosition.Y).Select(static other => StageSpace.ToStage(other.Transform, other.Transform.Rect)))
        {
            var isHidden = plate.Min.Y - gap < frame.Max.Y && frame.Max.Y - corner < plate.Max.Y
                && (Covers(frame.Min.X, frame.Min.X + corner) || Covers(frame.Max.X - corner, frame.Max.X));
            top = isHidden ? Math.Min(top, plate.Min.Y - gap) : top;

            bool Covers(float left, float right) => plate.Min.X - gap < right && left < plate.Max.X + gap;
        }

        var lowered = (frame.Max.Y - top) / Transform.LocalScale.Y;
        _focusImage.Transform.Size -= new Vector2(0, lowered);
        _focusImage.Transform.AnchoredPosition -= new Vector2(0, lowered / 2);
    }

    /// <summary>Lets the mark of a target enclose the figure with its plate. Its lower corners flank that: further down they would lie behind the board.</summary>
    private void Frame(Vector2 feet, Vector2 figure)
    {
        const float rim = 34;
        var plate = Transform.Size / 2;
        var min = Vector2.Min(feet - new Vector2(figure.X / 2, 0), -plate) - new Vector2(rim, 0);
        var max = Vector2.Max(feet + new Vector2(figure.X / 2, figure.Y), plate) + new Vector2(rim, 18);
        (min.X, max.X) = (Math.Max(min.X, GetEdge(-1)), Math.Min(max.X, GetEdge(1)));
        (_focusImage.Transform.Size, _focusImage.Transform.AnchoredPosition) = (max - min, (min + max) / 2);

        float GetEdge(int side) => ((side * StageSpace.Size.X / 2) - Transform.AnchoredPosition.X) / Transform.LocalScale.X;
    }

    private void Show(bool isShown)
    {
        _animator.SetBool("shown", isShown);
        _dragonSelector.GameObject.Active = isShown;
    }

    /// <summary>Hits charge enemies. That one of them acts sooner for it is seen as they land, not only when the turn is over.</summary>
    private void NoticeHaste()
    {
        if (Dragon.Model.ForeseeTurn() is { IsAbility: true } turn && turn.Moves < Turn.Moves - 1)
        {
            _turn.Show(turn);
            _turn.Hasten();
        }
    }

    private void TurnPassed()
    {
        ShowTurn();
        _turn.Tick();
    }

    private void ShowTurn() => _turn.Show(Dragon.Model.ForeseeTurn());
}
