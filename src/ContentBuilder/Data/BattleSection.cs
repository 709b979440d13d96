using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// Battles. "level" holds for all enemies that say nothing else, "wild" names the boost of the regular ones, "caster" that of those
/// among them who cast, if they have one of their own, and "leader" that of the bosses. A wave can be just the number of its enemies or the name of its line-up, an enemy just its dragon.
/// </summary>
public sealed class BattleSection : Section
{
    public override string Name => "battles";

    public static void Add(DataNode place, string name, DataNode value, ContentDraft draft) => draft.Add<BattleDatabase>(place, name, Bind(place, name, value, draft));

    public static BattleData Bind(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var battle = RecordBinder.Bind<BattleData>(value.Without("waves", "enemies", "bosses", "level", "wild", "caster", "leader"));
        battle.Id ??= name;
        battle.Waves = [.. (value.Field("waves") ?? throw place.Mistake("A battle needs \"waves\".")).Elements.Select(wave => Wave(wave, draft))];
        battle.Enemies = [.. (value.Field("enemies")?.Elements ?? []).Select(enemy => Enemy(enemy, value, CharacterType.Minion))];
        battle.Bosses = [.. (value.Field("bosses")?.Elements ?? []).Select(boss => Enemy(boss, value, CharacterType.BossEasy))];
        return battle;
    }

    /// <summary>A dragon as the boss of a battle that is written so.</summary>
    public static BattleEnemy Leader(string? dragon, DataNode battle) => Enemy(dragon, battle, CharacterType.BossEasy);

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => Add(place, name, value, draft);

    private static WaveInfo Wave(DataNode wave, ContentDraft draft)
    {
        if (wave.Text is not [var first, ..] text)
        {
            return RecordBinder.Bind<WaveInfo>(wave);
        }

        if (!char.IsLetter(first))
        {
            return new WaveInfo { EnemyCount = (int)RecordBinder.Value(wave, typeof(int))! };
        }

        var lineUp = draft.Content.Battles.GetBattleConfigurationOverrideByName(text) ?? throw wave.Mistake($"There is no line-up \"{text}\". Check its name.");
        return new WaveInfo { EnemyCount = lineUp.EnemyIndices?.Count ?? 0, ConfigurationOverrideId = text };
    }

    private static BattleEnemy Enemy(DataNode node, DataNode battle, CharacterType type)
    {
        if (node.Text is { } dragon)
        {
            return Enemy(dragon, battle, type);
        }

        var enemy = RecordBinder.Fill(Enemy(dragon: null, battle, type), node);
        if (enemy.Type == CharacterType.Elite && node.Field("adjustmentId") is null && battle.Field("caster") is { } caster)
        {
            enemy.AdjustmentId = caster.Text;
        }

        return enemy;
    }

    private static BattleEnemy Enemy(string? dragon, DataNode battle, CharacterType type)
    {
        var enemy = new BattleEnemy { EnemyGuid = dragon, Type = type, AdjustmentId = battle.Field(type == CharacterType.Minion ? "wild" : "leader")?.Text };
        if (battle.Field("level") is { } level)
        {
            enemy.Level = (int)RecordBinder.Value(level, typeof(int))!;
        }

        return enemy;
    }
}
