using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Draws the dragons of arena teams. Everybody shows the power that he has anywhere, so that a defender can be compared with an attacker, and five
/// average ones make up the power of the defence. What he has at home on top of that is in the values that his card tells when it is held.
/// </summary>
internal static class ArenaCards
{
    public static void ShowAttacker(DragonCardUI card, ArenaDragonData dragon) => Show(card, dragon, adjustment: null);

    public static void ShowDefender(DragonCardUI card, ArenaDragonData dragon, int teamSize, string? botId = null)
    {
        Show(card, dragon, GetAdjustment(teamSize, botId));
        card.DefenseTeamTab.Show();
    }

    /// <summary>What the members of a defence have on top of their own strength; none for nothing.</summary>
    public static BossAdjustmentData? GetAdjustment(int teamSize, string? botId) =>
        ArenaRules.GetAdjustmentForBattle(DatabaseManager.Content.Options, teamSize, botId) is { Length: > 0 } id ? BossesAdjustmentsDatabase.Get().GetAdjustment(id) : null;

    /// <summary>The first defender stands in the middle of the field, and so between the next two.</summary>
    public static List<ArenaDragonData> InFieldOrder(List<ArenaDragonData> defence) => defence is [var first, var second, .. var rest] ? [second, first, .. rest] : defence;

    private static void Show(DragonCardUI card, ArenaDragonData dragon, BossAdjustmentData? adjustment)
    {
        if (CreateFighter(dragon, adjustment) is not { Data: var kind } fighter)
        {
            card.ShowWithState(CardState.Undiscovered, (DragonData?)null);
            return;
        }

        card.ShowDragonBasics(kind);
        card.StarTiers.ShowWithActiveTiers(dragon.Tier, kind.MaxTier);
        card.ShowPower(kind, GetPower(fighter));
        card.ShowRole(kind);
        card.GetOrCreateInspector().ReadyInspection(fighter, item => DragonTooltips.Open(item, panel => FillTooltip(fighter, panel)));
    }

    /// <summary>None for a dragon that the content doesn't know.</summary>
    private static BattleDragonData? CreateFighter(ArenaDragonData dragon, BossAdjustmentData? adjustment) =>
        DragonDatabase.Get().GetDragonById(dragon.Id) is { } kind
            ? new(kind, dragon.Level, dragon.Tier, dragon.AbilityRank, CharacterType.Minion) { BossAdjustment = adjustment }
            : null;

    private static int GetPower(BattleDragonData fighter) => fighter.Data.GetPowerRating(fighter.Level, fighter.Tier, fighter.AbilityRank);

    private static void FillTooltip(BattleDragonData fighter, BattleAbilityPreviewPanel panel)
    {
        var kind = fighter.Data;
        panel.SetupCommon(kind);
        if (kind.GetAbility() is { } ability)
        {
            panel.Ability.Show(ability, fighter.AbilityRank, hideRank: false, Swatches.DragonClasses.GetPalette(kind.ClassType), "");
        }

        panel.Attack.Show(fighter.AdjustedAttack);
        panel.Defense.Show(fighter.AdjustedDefense);
        panel.Stamina.Show(fighter.AdjustedHp);
        panel.Power.Show(GetPower(fighter));
        var level = fighter.Level - DragonData.GetTrainLevel(fighter.Tier);
        panel.Level.Show(level);
        panel.ShowProgress(0, 1, $"{Localization.Get("nur_stat_level")} {level}");
        panel.StarTiers.ShowWithActiveTiers(fighter.Tier, kind.MaxTier);
        if (fighter.BossAdjustment != null)
        {
            panel.ShowNote(Localization.Get("arena_defender_values"));
        }
    }
}
