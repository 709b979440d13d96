namespace Kelvar.Data;

/// <summary>The roles of dragons in battle, and the triggers of the tips about them.</summary>
[EcsDatabase("BattleRole", "BIN_ROLES")]
public sealed class BattleRoleDatabase : EcsDatabase<BattleRoleDatabase>
{
    public IReadOnlyList<TipTriggerData> AllTipTriggers { get; private set; } = [];

    public override void BuildCache() => AllTipTriggers = [.. GetTable<TipTriggerData>()];

    public BattleSpecialty? GetBattleSpecialty(string? id) => FindByGuid<BattleSpecialty>(id);

    public BattleRange? GetBattleRange(string? id) => FindByGuid<BattleRange>(id);

    public BattleSubtag? GetBattleSubtag(string? id) => FindByGuid<BattleSubtag>(id);

    public TipTriggerData? GetTipTriggerData(string? id) => FindByGuid<TipTriggerData>(id);

    public List<TipTriggerData> GetTipTriggers(IBattleTag? tag) =>
        [.. (tag?.TipTriggers ?? []).Select(GetTipTriggerData).OfType<TipTriggerData>()];

    /// <summary>Each tag once, where the first of its triggers that fires puts it.</summary>
    public List<IBattleTag> GetTriggeredTags(BattleContextData context)
    {
        IBattleTag[] tags = [.. GetTable<BattleSpecialty>(), .. GetTable<BattleRange>(), .. GetTable<BattleSubtag>()];
        return [.. AllTipTriggers.Where(trigger => trigger.IsActivated(context))
            .SelectMany(trigger => tags.Where(tag => tag.TipTriggers?.Contains(trigger.Guid!) == true))
            .Distinct()];
    }

    /// <summary>What the triggers of tips are asked with.</summary>
    public readonly record struct BattleContextData(BattleMoment Moment);
}
