using System.Collections;
using System.Reflection;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Knows which fields name other content, and finds the names that lead nowhere.</summary>
public static class References
{
    private delegate bool IsThere(GameContent content, string name);

    /// <summary>Stands for a text of any language; the draft knows which there are.</summary>
    private static readonly Target Text = new("text", (_, _) => true);

    private static readonly Dictionary<(Type Record, string Field), Target> Targets = Collect();

    private sealed record Target(string What, IsThere IsThere);

    /// <summary>The broken references in a record and in all records inside it.</summary>
    public static IEnumerable<string> FindBroken(ContentDraft draft, IRecord record)
    {
        foreach (var field in RecordBinder.FieldsOf(record.GetType()))
        {
            var value = field.GetValue(record);
            if (Targets.TryGetValue((record.GetType(), field.Name), out var target))
            {
                foreach (var name in NamesIn(value).Where(name => name != "" && !IsKnown(draft, target, name)))
                {
                    yield return $"{record.GetType().Name}.{field.Name} names the {target.What} \"{name}\", which does not exist.";
                }
            }
            else
            {
                foreach (var broken in RecordsIn(value).SelectMany(inner => FindBroken(draft, inner)))
                {
                    yield return broken;
                }
            }
        }
    }

    private static bool IsKnown(ContentDraft draft, Target target, string name) =>
        target == Text ? draft.HasText(name) : target.IsThere(draft.Content, name);

    private static IEnumerable<string> NamesIn(object? value) => value switch
    {
        string name => [name],
        OrderedDictionary<string, double> weights => weights.Keys,
        IDictionary map => map.Values.OfType<string>(),
        IEnumerable<string> names => names,
        _ => [],
    };

    private static IEnumerable<IRecord> RecordsIn(object? value) => value switch
    {
        IRecord record => [record],
        IDictionary map => map.Values.Cast<object?>().SelectMany(RecordsIn),
        string => [],
        IEnumerable list => list.Cast<object?>().SelectMany(RecordsIn),
        _ => [],
    };

    private static Dictionary<(Type, string), Target> Collect()
    {
        var targets = new Dictionary<(Type, string), Target>();
        void Add<TRecord>(Target target, params string[] fields)
        {
            foreach (var field in fields)
            {
                targets.Add((typeof(TRecord).GetProperty(field, BindingFlags.Public | BindingFlags.Instance)!.DeclaringType!, field), target);
            }
        }

        var curve = new Target("curve", (content, name) => content.Curves.GetIntCurve(name) is not null);
        var fractionCurve = new Target("curve of fractions", (content, name) => content.Curves.GetDoubleCurve(name) is not null);
        var table = new Target("table of fractions", (content, name) => content.Tables.GetTable<DoubleTableData>(name) is not null);
        var textTable = new Target("table of texts", (content, name) => content.Tables.GetTable<StringTableData>(name) is not null);
        var ability = new Target("ability", (content, name) => content.Abilities.GetAbilityData(name) is not null);
        var dragon = new Target("dragon", (content, name) => content.Dragons.GetDragonById(name) is not null);
        var anyDragon = new Target("dragon", (content, name) => content.Dragons.GetDragonByEntityGuid(name) is not null);
        var reward = new Target("reward", (content, name) => content.Rewards.GetEntity(name) is not null);
        var adjustment = new Target("adjustment", (content, name) => content.BossAdjustments.GetAdjustment(name) is not null);
        var specialty = new Target("specialty", (content, name) => content.BattleRoles.GetBattleSpecialty(name) is not null);
        var range = new Target("range", (content, name) => content.BattleRoles.GetBattleRange(name) is not null);
        var subtag = new Target("subtag", (content, name) => content.BattleRoles.GetBattleSubtag(name) is not null);
        var tip = new Target("tip trigger", (content, name) => content.BattleRoles.GetTipTriggerData(name) is not null);
        var slot = new Target("slot", (content, name) => content.Slots.GetEntityByName(name)?.GetComponent<SlotData>() is not null);

        Add<DragonData>(curve, "HealthCurve", "AttackCurve", "DefenseCurve", "XpCurve", "FishCostCurve", "ReleaseXpCurve", "TrainingCoinCurve");
        Add<DragonData>(fractionCurve, "CriticalChanceCurve", "SizeCurve");
        Add<DragonData>(table, "SpeciesStatsModifiersTableId");
        Add<DragonData>(textTable, "TrainingScaleCurve");
        Add<DragonData>(ability, "Ability");
        Add<DragonData>(specialty, "SpecialtyId", "SubspecialtyId");
        Add<DragonData>(range, "RangeId", "SubrangeId");
        Add<DragonData>(subtag, "SubtagsId");
        Add<BattleSpecialty>(tip, "TipTriggers");
        Add<BattleRange>(tip, "TipTriggers");
        Add<BattleSubtag>(tip, "TipTriggers");

        Add<AbilityEffectInfo>(new("behaviour", (content, name) => content.Abilities.GetBehaviourEntity(name) is not null), "BehaviourInfoGuid");
        Add<AbilityEffectInfo>(fractionCurve, "SpawnCurve", "DurationCurve", "DamageCurve");
        Add<AbilityBehaviourData>(fractionCurve, "BehaviourInput", "TriggerInput");
        Add<AbilityPoolData>(ability, "ContainedDragonAbilityIDs");
        Add<MultiAbilityData>(new("ability pool", (content, name) => content.Abilities.GetAbilityPoolData(name) is not null), "ContainedPoolIDs");

        Add<BattleEnemy>(dragon, "EnemyGuid");
        Add<BattleEnemy>(adjustment, "AdjustmentId");
        Add<WaveInfo>(
            new("line-up", (content, name) => content.Battles.GetBattleConfigurationOverrideByName(name) is not null), "ConfigurationOverrideId");
        Add<BattleData>(
            new("team restriction", (content, name) => content.Battles.GetTeamRestrictionDataByName(name) is not null), "TeamRestrictionId");
        Add<BattleConfigurationOverrideData>(
            new("formation", (content, name) => content.Battles.GetBattleFormationByName(name) is not null), "FormationID");
        Add<BattleConfigurationOverrideSetData>(
            new("line-up", (content, name) => content.Battles.GetBattleConfigurationOverrideByName(name) is not null), "OverrideIds");

        Add<Amount>(curve, "AmountCurveGuid");
        Add<ListRewardData>(reward, "RewardGuids");
        Add<WeightedRewardData>(reward, "RewardGuids");
        Add<DragonRewardData>(dragon, "DragonGuid");
        Add<TrustRewardData>(dragon, "DragonId");
        Add<SheepRewardData>(anyDragon, "SheepGuid");
        Add<RareLootTableDataEntry>(reward, "RewardId");

        Add<Offer>(reward, "Rewards");
        Add<Gacha>(reward, "Rewards", "RewardsByRarity");
        Add<Gacha>(dragon, "PromoDragons");
        Add<DirectChestData>(reward, "Rewards");
        Add<DirectChestData>(curve, "CostCurveId");
        Add<DraftBoxItem>(reward, "RewardId");
        Add<DraftMeterMilestone>(reward, "RewardId");

        Add<SlotData>(reward, "RewardId");
        Add<Hatchery>(slot, "SpotUnlocked");
        Add<ArenaStandingData>(reward, "RewardGuid");
        Add<ArenaSeasonRewardData>(reward, "RewardGuid");
        Add<ArenaLeaderboardData>(reward, "RewardGuid");
        Add<BookFamily>(anyDragon, "Dragons");
        Add<BookFamilyReward>(reward, "Reward");

        Add<TieredQuestCompletionInfo>(
            new("quest economy", (content, name) => content.TieredQuests.GetTieredQuestEconomyById(name) is not null), "TieredQuestEconomyId");
        Add<TieredQuestCompletionInfo>(
            new("quest battle", (content, name) => content.TieredQuests.GetTieredQuestBattleById(name) is not null), "TieredQuestBattleId");
        Add<TieredQuestCompletionInfo>(
            new("challenge", (content, name) => content.TieredQuests.GetChallengeDataById(name) is not null), "ChallengeId");
        Add<TieredQuestCompletionInfo>(reward, "ChallengeRewardId");
        Add<TieredQuestEconomyData>(reward, "RewardId");
        Add<TutorialDialogInfo>(new("dialogue", (content, name) => content.Dialogues.GetDialogueById(name) is not null), "DialogId");

        Add<GeneralConfig>(curve, "TrainingLevelGuid");
        Add<NurturingConfig>(fractionCurve, "AbilityChanceCurve");
        Add<BattleConfig>(curve, "InfiniteQuestContinueCostCurveId", "HourlyQuestContinueCostCurveId", "DailyQuestContinueCostCurveId");
        Add<PlayerConfig>(reward, "LevelUpRewardGuid");
        Add<AlphaChestConfig>(reward, "RewardGuid");
        Add<MissionChestConfig>(reward, "RewardGuid", "VipRewardGuid");
        Add<RewardVideoPlacementConfig>(reward, "RewardGuid");
        Add<SubscriptionConfig>(dragon, "ExclusiveDragonId");
        Add<ArenaConfig>(adjustment, "DefenseTeamAdjustment");
        Add<DraftConfig>(new("draft meter", (content, name) => content.Drafts.GetDraftMeterDataById(name) is not null), "DraftDispatch");

        Add<BattleSpecialty>(Text, "NameLocKey", "InfoLocKey");
        Add<BattleRange>(Text, "NameLocKey");
        Add<BattleSubtag>(Text, "InfoLocKey");
        Add<RegionData>(Text, "Name");
        Add<Chapter>(Text, "NameLocKey");
        Add<DialoguePart>(Text, "TextKey");
        Add<MissionTemplateData>(Text, "TitleLocalizationKey", "DescLocalizationKey");
        Add<BookSectionData>(Text, "TitleId");
        Add<BookFamily>(Text, "TitleId");
        Add<Offer>(Text, "TitleId", "Description");
        Add<Gacha>(Text, "Title", "Description");
        Add<DraftMeterData>(Text, "NameId");
        return targets;
    }
}
