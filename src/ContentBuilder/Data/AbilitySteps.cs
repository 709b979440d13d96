using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>The steps of one effect and the behaviours they run, which together make up its entity.</summary>
internal sealed class AbilitySteps(AbilityEffectInfo effect)
{
    private int _count;

    public List<IComponent> Components { get; } = [];

    /// <summary>
    /// Adds a step that runs the behaviour of this name when the ability is cast, unless its fields say otherwise. With "to" it acts on
    /// dragons and with "target" on tiles, whatever its effect lies on.
    /// </summary>
    public AbilityBehaviourData Add(DataNode behaviour, DataNode? fields)
    {
        var name = behaviour.RequireText();
        if (fields?.Field("to") is { } dragons)
        {
            var type = (DragonBehaviourType)RecordBinder.Value(behaviour, typeof(DragonBehaviourType))!;
            var target = (DragonTargetType)RecordBinder.Value(dragons, typeof(DragonTargetType))!;
            return Add(AbilityContextType.Dragon, new DragonBehaviourData { Type = type, Target = target }, fields.Without("to"));
        }

        if (fields?.Field("target") is null && Enum.TryParse<EffectBehaviourType>(name, ignoreCase: true, out var onEffect))
        {
            return Add(AbilityContextType.Effect, new EffectBehaviourData { Type = onEffect }, fields);
        }

        return effect.TargetType == AbilityContextType.Board
            ? Add(
                AbilityContextType.Board,
                new BoardBehaviourData { Type = (BoardBehaviourType)RecordBinder.Value(behaviour, typeof(BoardBehaviourType))!, Target = BoardTargetType.Self },
                fields)
            : Add(
                AbilityContextType.Dragon,

                // Any other target would be hit once more at every tick of the effect.
                new DragonBehaviourData { Type = (DragonBehaviourType)RecordBinder.Value(behaviour, typeof(DragonBehaviourType))!, Target = DragonTargetType.EffectTarget },
                fields);
    }

    /// <summary>Takes one turn off the effect at every new turn.</summary>
    public void AddWearDown() =>
        Add(AbilityContextType.Effect, new EffectBehaviourData { Type = EffectBehaviourType.Diminish }, null).ApplicationTrigger = TriggerType.NewTurnTick;

    private AbilityBehaviourData Add(AbilityContextType context, IComponent behaviour, DataNode? fields)
    {
        var guid = $"{effect.Guid}_{++_count}";
        behaviour.Guid = $"{guid}_behaviour";
        var step = new AbilityBehaviourData
        {
            Guid = guid,
            StepId = _count,
            BehaviourGuid = behaviour.Guid,
            BehaviourType = context,
            ApplicationTrigger = TriggerType.AbilityCast,
        };
        if (fields is not null)
        {
            var target = fields.Field("target");
            if (target is not null && behaviour is BoardBehaviourData onBoard)
            {
                onBoard.Target = (BoardTargetType)RecordBinder.Value(target, typeof(BoardTargetType))!;
            }

            RecordBinder.Fill(step, fields.Without("target"));
        }

        Components.Add(step);
        Components.Add(behaviour);
        return step;
    }
}
