using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows a dragon that the player holds in a battle: its numbers, its ability, and what is at work on it.</summary>
internal static class BattleDragonTooltip
{
    /// <summary>Of what a dragon has left.</summary>
    private const float ShareThatMatters = 1 / 3f;

    public static void Show(BattleDragon dragon)
    {
        if (!dragon.Model.IsPlayer && (dragon.IsDown || dragon.Model.Exhausted))
        {
            return;
        }

        var tooltips = ApplicationFacade.GetEventBus<TooltipEventBus>();
        tooltips.ShowDragonTooltip.Invoke((_, panel) => Fill(panel, dragon), dragon, dragon.Model.IsPlayer ? null : dragon.Fallen);
    }

    /// <summary>The colour whose gems hit an enemy hardest.</summary>
    public static string TellWeakness(DragonClass enemy) =>
        Numbers.Fill(Localization.Get("battle_preview_weakness"), LocalizationUtils.GetColorNameOfRivals(BattleUtil.DragonClassWeaknesses[enemy]));

    /// <summary>Why the player cannot use an ability although it may be charged. A lock that has just opened has not been seen to do so yet.</summary>
    public static string TellHindrance(BattleDragonModel dragon) =>
        dragon.TurnsLocked > 1 ? Numbers.Fill(Localization.Get("battle_preview_locked"), dragon.TurnsLocked)
        : dragon is { TurnsLocked: 0, AbilityAnimationReady: false, TurnsUncharged: > 1 } ? Numbers.Fill(Localization.Get("battle_preview_uncharged"), dragon.TurnsUncharged)
        : dragon is { TurnsLocked: 0, AbilityAnimationReady: false, TurnsUncharged: 1 } ? Localization.Get("battle_preview_uncharged_last")
        : dragon.TurnsLocked == 0 && dragon.Ability.LacksCompany() ? Localization.Get("battle_preview_alone")
        : dragon.TurnsLocked == 0 && !dragon.CanUseAbilityThisTurn ? Localization.Get("battle_error_infinitespirit")
        : Localization.Get("battle_preview_locked_last");

    private static void Fill(BattleAbilityPreviewPanel panel, BattleDragon dragon)
    {
        var model = dragon.Model;
        if (model.IsPlayer && model.Battle.Model.PlayerTeam.Find(member => member?.Uid == model.Data.Uid) is { Data: not null } owned)
        {
            panel.SetupPlayerDragon(owned);
        }
        else
        {
            FillStranger(panel, model);
        }

        // While a turn is being shown, the battle knows already how it ends, and who will fall.
        if ((model.Battle.IsCaughtUp || dragon.IsDown) && (model.IsPlayer ? Join(TellDanger(model), TellUse(model)) : TellTurn(model)) is { Length: > 0 } note)
        {
            panel.ShowNote(note);
        }

        panel.Stamina.Show(Numbers.OutOf(dragon.Health, model.StaminaMax));
        if (dragon.Shield > 0)
        {
            panel.AddShield(dragon.Shield, isOnEnemy: !model.IsPlayer);
        }

        foreach (var effect in BattleEffectIconsContainer.FindLasting(model)
            .Where(behaviour => dragon.Signs.Contains(behaviour.Model.LogicType) && !behaviour.Model.LogicType.IsSuspendedBy(dragon.Signs))
            .Select(static behaviour => behaviour.ParentEffect).Distinct())
        {
            panel.AddStatusEffect(effect);
        }
    }

    private static void FillStranger(BattleAbilityPreviewPanel panel, BattleDragonModel model)
    {
        var (data, kind) = (model.Data, model.Data.Data);
        var isRaid = model.Battle.Type == BattleType.WorldAlpha;
        panel.SetupCommon(kind, isEnemy: !model.IsPlayer);
        panel.StarTiers.ShowWithActiveTiers(isRaid ? kind.Stars : data.Tier, isRaid ? kind.Stars : kind.MaxTier);
        if (!model.IsPlayer)
        {
            panel.EnemyTag.Show();
        }

        // Defenders don't add up to the power of their team, which the player knows.
        if (!model.IsAlpha && (model.IsPlayer || !model.Battle.Type.IsPvpBattleType()))
        {
            panel.Power.Show(data.GetPowerRating());
        }

        if (model.IsAbilityAvailable() && kind.GetAbility() is { } ability)
        {
            var side = model.IsPlayer ? TurnRestriction.Player : TurnRestriction.Enemy;
            panel.Ability.Show(ability, data.AbilityRank, hideRank: false, Swatches.DragonClasses.GetPalette(kind.ClassType), "", side);
        }
        else
        {
            panel.HideRole();
        }
    }

    /// <summary>What the red stripes on the bar mean, which show how much will probably be lost. A sliver worries nobody.</summary>
    private static string TellDanger(BattleDragonModel dragon) =>
        dragon.IsThreatened() ? Localization.Get("battle_preview_threatened")
        : BattleRemarks.KnowsStripes && dragon.GetHealthAtStake() >= ShareThatMatters * dragon.Stamina ? Localization.Get("battle_preview_striped")
        : "";

    /// <summary>What the look of the player's card means: it is grey, or it wears the sign of a ready ability.</summary>
    private static string TellUse(BattleDragonModel dragon)
    {
        if (dragon.Exhausted)
        {
            return Localization.Get(BattleRemarks.WornOut);
        }

        if (dragon.TurnsLocked > 0 || dragon.Ability.LacksCompany() || (dragon.AbilityAnimationReady ? !dragon.CanUseAbilityThisTurn : dragon.TurnsUncharged > 0))
        {
            return TellHindrance(dragon);
        }

        var rules = dragon.Battle.BattleSystem;
        using var taunting = rules.EnemyDragonsWithTaunt;
        var mayChoose = taunting.Count == 0 && rules.FocusedDragon is null && rules.ActiveEnemyDragons.Count > 1;
        return Join(
            dragon.AbilityAnimationReady && BattleRemarks.CountTold(BattleRemarks.Ready) == 0 ? Localization.Get(BattleRemarks.Ready) : "",
            mayChoose && dragon.Ability.EffectModels.Any(static effect => effect.Data.DragonTarget.GoesToChosenEnemy()) ? Localization.Get("battle_preview_choose_target") : "");
    }

    private static string Join(params IEnumerable<string> notes) => string.Join(' ', notes.Where(static note => note.Length > 0));

    /// <summary>When he strikes is on his plate, and what burns him has a line of its own below.</summary>
    private static string TellTurn(BattleDragonModel enemy)
    {
        var (moves, isAbility, _) = enemy.ForeseeTurn();
        return Join(
            TellWeakness(enemy),
            isAbility ? TellCast(enemy, moves) : TellHit(enemy),
            moves == 1 ? TellPause(enemy.Battle) : "");
    }

    private static string TellCast(BattleDragonModel enemy, int moves) =>
        moves == 1 ? Localization.Get("battle_preview_casts_next")
        : Join(Numbers.Fill(Localization.Get("battle_preview_casts_later"), moves), enemy.IsHastenedByHits ? Localization.Get("battle_preview_hastened") : "");

    /// <summary>Gems of a colour that the team lacks do hardly any damage, whomever they hit.</summary>
    private static string TellWeakness(BattleDragonModel enemy) =>
        enemy.Battle.BattleSystem.AreGemsWeak(BattleUtil.SpecializationWeaknesses[enemy.ElementColor]) ? "" : TellWeakness(enemy.Class);

    /// <summary>In a duel nobody acts in a turn in which somebody takes a fallen friend's place.</summary>
    private static string TellPause(BattleManager battle) =>
        battle.Type.IsPvpBattleType() && battle.Model.GetWaveData(0).Dragons.Count > battle.BattleSystem.AllEnemyDragons.Count ? Localization.Get("battle_preview_pause") : "";

    /// <summary>
    /// In shares, as the cards show bars and no numbers. The colour that an enemy is strong against may lose more than twice as much.
    /// </summary>
    private static string TellHit(BattleDragonModel enemy)
    {
        var team = enemy.Battle.BattleSystem.ActivePlayerDragons;
        var (strong, others) = (team.FindAll(enemy.IsStrongAgainstDragon), team.FindAll(dragon => !enemy.IsStrongAgainstDragon(dragon)));
        return team.Count == 0 ? ""
            : strong.Count == 0 || others.Count == 0 ? Numbers.Fill(Localization.Get("battle_preview_hit"), TellShare(team))
            : Numbers.Fill(
                Localization.Get("battle_preview_hit_colour"), TellShare(others), TellShare(strong), FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(strong[0].Class)));

        string TellShare(List<BattleDragonModel> targets) =>
            Numbers.Percent(Math.Min(100, Math.Ceiling(targets.Max(target => 100.0 * enemy.GetHardestHit(target) / target.StaminaMax))));
    }
}
