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
}
