using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The row of icons of a dragon: one for each kind of effect on it, in the order of their arrival. The newest have the room.</summary>
public sealed partial class BattleEffectIconsContainer : Component
{
    private const float LargerForBeginners = 1.2f;

    [Authored] private BattleEffectIcon[] _icons;

    /// <summary>How many kinds have no room.</summary>
    [Authored] private Label _more;

    /// <summary>Takes the taps on the icons that are shown. Its pivot is at the first.</summary>
    [Authored] private RectTransform? _touch;

    private readonly BusConnections _connections = new();
    private readonly List<DragonBehaviourLogic> _behaviours = [];

    /// <summary>Those whose arrival has been decided and not yet shown. Their end may be shown first, and then calls it off.</summary>
    private readonly List<DragonBehaviourLogic> _announced = [];
    private readonly List<DragonBehaviourLogic> _calledOff = [];
    private BattleDragon _dragon = null!;

    /// <summary>Who has just begun can do something about harm. What helps his dragons would only hide it.</summary>
    private bool _showsOnlyHarm;

    public event Action? Changed;

    public IReadOnlyList<DragonBehaviourType> Types { get; private set; } = [];

    /// <summary>What is at work on a dragon according to the battle.</summary>
    public static IEnumerable<DragonBehaviourLogic> FindLasting(BattleDragonModel model) =>
        model.ActiveEffects.Where(effect => !effect.Model.Expired && !model.Exhausted)
            .SelectMany(static effect => effect.GetBehaviours(filterLocked: true))
            .OfType<DragonBehaviourLogic>()
            .Where(static behaviour => behaviour.HasIcon);

    public void Initialize(BattleDragon dragon)
    {
        _dragon = dragon;
        _showsOnlyHarm = dragon.Model.IsPlayer && BattleTeamUi.IsBeginner;
        Transform.LocalScale *= _showsOnlyHarm ? LargerForBeginners : 1;
        _connections.Connect(dragon.EventBus.PrepareEffectAdded, _announced.Add);
        _connections.Connect(dragon.EventBus.EffectAdded, EffectAdded);
        _connections.Connect(dragon.EventBus.EffectRemoved, (_, behaviour) => EffectRemoved(behaviour));
        _connections.Connect(dragon.EventBus.Exhausted, _ => Clear());
        Refresh();
    }

    public void UpdateFromModel()
    {
        var lasting = FindLasting(_dragon.Model).ToList();
        _announced.Clear();
        _calledOff.Clear();
        _behaviours.RemoveAll(behaviour => !lasting.Contains(behaviour));
        _behaviours.AddRange([.. lasting.Except(_behaviours)]);
        Refresh();
    }

    public void Clear()
    {
        _behaviours.Clear();
        Refresh();
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private void EffectAdded(DragonBehaviourLogic behaviour)
    {
        _announced.Remove(behaviour);
        if (!_calledOff.Remove(behaviour) && !_dragon.IsDown && behaviour.HasIcon && !_behaviours.Contains(behaviour))
        {
            _behaviours.Add(behaviour);
            Refresh();
        }
    }

    private void EffectRemoved(DragonBehaviourLogic behaviour)
    {
        if (_behaviours.Remove(behaviour))
        {
            Refresh();
        }
        else if (_announced.Contains(behaviour))
        {
            _calledOff.Add(behaviour);
        }
    }

    private void Refresh()
    {
        Types = [.. _behaviours.Select(static behaviour => behaviour.Model.LogicType).Distinct()];
        var shown = _showsOnlyHarm ? [.. Types.Where(static type => type.IsNegative())] : Types;
        var first = Math.Max(shown.Count - _icons.Length, 0);
        for (var i = 0; i < _icons.Length; i++)
        {
            _icons[i].GameObject.Active = i < shown.Count;
            if (i < shown.Count)
            {
                _icons[i].SetupFromBehaviour(shown[first + i]);
            }
        }

        _more.Text = first > 0 ? Numbers.Write($"+{first}") : "";
        _touch?.GameObject.Active = shown.Count > 0;
        if (_touch is not null && shown.Count > 0)
        {
            var last = first > 0 ? _more.Transform : _icons[shown.Count - 1].Transform;
            var width = (_icons[0].Transform.Size.X + last.Size.X) / 2 + last.AnchoredPosition.X;
            _touch.Size = _touch.Size with { X = width * Transform.LocalScale.X };
        }

        Changed?.Invoke();
    }
}
