/*
 * Reads the battles of quests and the lines that lead through them. In both, settings are
 * inherited from the outside in: what a battle leaves out comes from its tier or strength, and
 * then from the line or set. A set is repeated at higher levels to yield further battles, while a
 * line creates a reward and an economy for each completion and refers to them by name. Lines refer
 * to sets of battles by id without checking here that they exist.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Sets of battles for the quests. The file quests/battles.yaml tells how they are written.</summary>
public sealed class QuestBattleSection : Section
{
    /// <summary>
    /// Fields that describe the set as a whole and are kept away from its battles.
    /// </summary>
    private static readonly string[] OfTheSet = ["environmentId", "difficulty"];

    public override string Name => "questBattles";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var set = RecordBinder.Bind<TieredQuestBattleData>(value.Only(OfTheSet));
        (set.Id, set.BattleDataList) = (name, []);
        // What remains serves as defaults for each battle.
        var common = value.Without([.. OfTheSet, "battles", "leaders", "stronger"]);
        var leaders = value.Field("leaders")?.Elements ?? [];
        var battles = (value.Field("battles") ?? throw place.Mistake("A set needs \"battles\".")).Elements.ToList();
        // A stronger round does not inherit the set's power rating, which was given for the base
        // level.
        var grown = common.Without("powerRating");
        // The base round comes first, then those above its level; a missing level counts as 0.
        // With level 10, stronger rounds of 10 and 20 and three battles, the round of 10 is
        // dropped and the set gets six battles.
        foreach (var strength in (value.Field("stronger")?.Elements ?? []).Where(stronger => LevelOf(stronger) > LevelOf(value)).Select(stronger => stronger.Over(grown)).Prepend(common))
        {
            foreach (var (index, own) in battles.Index())
            {
                // The number in the name runs on through the rounds, so the first battle of the
                // second round of three is 4.
                var battle = BattleSection.Bind(own, $"{name} {set.BattleDataList.Count + 1}", own.Over(strength), draft);
                // A battle that names its own bosses keeps them, and one without enemies gets no
                // leader.
                if (battle is { Bosses: [], Enemies: { Count: > 0 } enemies })
                {
                    // Leaders are matched by position and start over in each round. Where the list
                    // is too short, the enemies take turns: the third battle (index 2) with two
                    // enemies is led by enemies[0].
                    var leader = leaders.ElementAtOrDefault(index)?.RequireText() ?? enemies[index % enemies.Count].EnemyGuid;
                    battle.Bosses.Add(BattleSection.Leader(leader, own.Over(strength)));
                }

                set.BattleDataList.Add(battle);
            }
        }

        draft.Add<TieredQuestsDatabase>(place, name, set);
    }

    /// <summary>
    /// Level of a round or set, 0 where none is given.
    /// </summary>
    private static int LevelOf(DataNode battle) => battle.Field("level") is { } level ? (int)RecordBinder.Value(level, typeof(int))! : 0;
}

/// <summary>Quest lines, with an economy and rewards for each of their battles. The file quests/lines.yaml tells how they are written.</summary>
public sealed class QuestLineSection : Section
{
    /// <summary>
    /// Has to name the fields of lines and tiers too, since a completion is checked after
    /// inheriting them.
    /// </summary>
    private static readonly string[] Known = ["questType", "tiers", "completions", "difficulty", "battles", "energy", "shows", "reward", "challenge", "bonus", "vip"];

    public override string Name => "questLines";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var line = new TieredQuestData { Id = name, QuestType = Read<TieredQuestType>(place, value, "questType"), QuestTierInfoList = [] };
        foreach (var (id, own) in Require(place, value, "tiers").Fields)
        {
            // The line's fields fill the gaps of the tier, and the tier's those of each completion
            // below.
            var tier = own.Over(value);
            line.QuestTierInfoList.Add(new TieredQuestTierInfo
            {
                TierId = id.RequireText(),
                Difficulty = Read<TieredQuestBattleDifficulty>(id, tier, "difficulty"),
                TieredQuestCompletionInfoList =
                [
                    .. Require(id, tier, "completions").Elements.Select((battle, at) => ReadCompletion(battle, $"{name} {id.Text} {at + 1}", at + 1, battle.Over(tier), draft)),
                ],
            });
        }

        draft.Add<TieredQuestsDatabase>(place, name, line);
    }

    /// <summary>
    /// Adds the reward and the economy under the completion's name, such as "X easy 2" for the
    /// second one of tier "easy" in line "X", and returns the entry that refers to them.
    /// </summary>
    private static TieredQuestCompletionInfo ReadCompletion(DataNode place, string name, int number, DataNode value, ContentDraft draft)
    {
        // Stops at the first unknown field. Inherited fields keep their own position, so a slip in
        // the line is reported where it was written.
        foreach (var (unknown, _) in value.Without(Known).Fields)
        {
            throw unknown.Mistake($"A quest has no field \"{unknown.Text}\". {RecordBinder.Suggest(unknown.Text, Known)}");
        }

        RewardSection.Add(place, name, Require(place, value, "reward"), draft);
        draft.Add<TieredQuestsDatabase>(place, name, new TieredQuestEconomyData
        {
            Id = name,
            EnergyCost = Read<int>(place, value, "energy"),
            QuestRewardType = Read<QuestRewardType>(place, value, "shows"),
            RewardId = name,
        });

        var completion = new TieredQuestCompletionInfo
        {
            CompletionNumber = number,
            TieredQuestEconomyId = name,
            TieredQuestBattleId = Require(place, value, "battles").RequireText(),
            IsVip = value.Field("vip") != null && Read<bool>(place, value, "vip"),
        };
        // A challenge makes "bonus" required; without a challenge, an inherited bonus is left
        // unused.
        if (value.Field("challenge") is { } challenge)
        {
            completion.HasChallenge = true;
            completion.ChallengeId = challenge.RequireText();
            completion.ChallengeRewardId = $"{name} bonus";
            RewardSection.Add(challenge, completion.ChallengeRewardId, Require(challenge, value, "bonus"), draft);
        }

        return completion;
    }

    /// <summary>
    /// Reports a missing field at the given place, because the value may be merged from several.
    /// </summary>
    private static DataNode Require(DataNode place, DataNode value, string field) => value.Field(field) ?? throw place.Mistake($"\"{field}\" is missing here.");

    private static T Read<T>(DataNode place, DataNode value, string field) => (T)RecordBinder.Value(Require(place, value, field), typeof(T))!;
}
