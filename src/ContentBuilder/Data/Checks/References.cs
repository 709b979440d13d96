/*
 * Walks an object and all that is inside it by reflection, and looks up each name in a field
 * marked with RefersAttribute. IsThere decides whether a name leads anywhere, from the draft's
 * content or, for kinds without a case of their own, from its surroundings. FindBrokenNames gives
 * the bare findings, which RenamedEntries counts and compares. FindBroken makes sentences of them,
 * with the kind in words from Describe and a hint from Advise. Both are lazy, so the draft must
 * stay as it is until the results have been read.
 */
using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Finds the names in records that lead nowhere. Each field says itself what it refers to.</summary>
public static partial class References
{
    /// <summary>Where things are that no data file holds.</summary>
    private static readonly Dictionary<To, string> Homes = new()
    {
        [To.Bundle] = "bundles.xml",
        [To.Chest] = "templates/tables/ChestTemplateAsset.xml",
        [To.GuildIcon] = "templates/tables/GuildBanners.xml",
        [To.Icon] = "templates/tables/ResourceIcons.xml",
        [To.OfferPicture] = "templates/tables/ShopItemTemplateAsset.xml",
        [To.ServedOfferPicture] = "served/Shop/SpecialOffers",
        [To.Text] = "texts",
    };

    /// <summary>The broken references in anything that says what it refers to, and in all that is inside it.</summary>
    public static IEnumerable<string> FindBroken(ContentDraft draft, object holder) =>
        FindBrokenNames(draft, holder).Select(broken => $"{broken.Field} names the {Describe(broken.Target)} \"{broken.Name}\", which does not exist.{Advise(draft, broken.Target, broken.Name)}");

    /// <summary>
    /// A field without the attribute counts as To.Nothing and is passed over, and so is an empty
    /// name, so a reference left blank isn't broken. A name that is broken in three places comes
    /// three times. RenamedEntries relies on that when it counts places.
    /// </summary>
    public static IEnumerable<(string Field, To Target, string Name)> FindBrokenNames(ContentDraft draft, object holder) =>
        from inner in Fields.Within(holder)
        from field in Fields.Of(inner.GetType())
        let target = Fields.MarkOf<RefersAttribute>(field)?.Target ?? To.Nothing
        where target != To.Nothing
        from name in NamesIn(field.GetValue(inner))
        where !string.IsNullOrEmpty(name) && !IsThere(draft, target, name)
        select ($"{inner.GetType().Name}.{field.Name}", target, name);

    /// <summary>
    /// A kind without a case here is left to the surroundings, and passes if the draft has none, so
    /// a new kind that content can answer needs its own line. A player level must be a whole
    /// number, or int.Parse throws. With 50 entries in the curve, 50 passes and 51 is broken;
    /// without the curve any level passes.
    /// </summary>
    public static bool IsThere(ContentDraft draft, To target, string name) => target switch
    {
        To.Nothing or To.WhatItsTypeAsks => true,
        To.Ability => draft.Content.Abilities.GetAbilityData(name) is not null,
        To.AbilityPool => draft.Content.Abilities.GetAbilityPoolData(name) is not null,
        To.Adjustment => draft.Content.BossAdjustments.GetAdjustment(name) is not null,
        To.ArenaBot => draft.Content.Arena.GetBotArenaTeamDataById(name) is not null,
        To.Behaviour => draft.Content.Abilities.GetBehaviourEntity(name) is not null,
        To.Challenge => draft.Content.TieredQuests.GetChallengeDataById(name) is not null,
        To.Colour => Colour().IsMatch(name),
        To.Curve => draft.Content.Curves.GetIntCurve(name) is not null,
        To.Dialogue => draft.Content.Dialogues.GetDialogueById(name) is not null,
        To.DraftMeter => draft.Content.Drafts.GetDraftMeterDataById(name) is not null,
        To.Dragon => draft.Content.Dragons.GetDragonById(name) is not null,
        To.DragonOrSheep => draft.Content.Dragons.GetDragonByEntityGuid(name) is not null,
        To.Formation => draft.Content.Battles.GetBattleFormationByName(name) is not null,
        To.FractionCurve => draft.Content.Curves.GetDoubleCurve(name) is not null,
        To.GreatDragon => draft.Content.Dragons.GetDragonById(name)?.Species.IsAlphaSpecies() == true,
        To.LineUp => draft.Content.Battles.GetBattleConfigurationOverrideByName(name) is not null,
        To.Node => draft.Content.Exploration.GetTable<RegionData>()
            .SelectMany(region => region.Chapters ?? []).Any(chapter => chapter.Nodes?.Exists(node => node.Id == name) == true),
        To.Offer => draft.Content.Shop.GetAllOffers().Any(offer => offer.Id == name),
        To.PlayerLevel => int.Parse(name, CultureInfo.InvariantCulture) <= (draft.Content.Curves.PlayerXpForLevelUpCurve?.Count ?? int.MaxValue),
        To.QuestBattle => draft.Content.TieredQuests.GetTieredQuestBattleById(name) is not null,
        To.QuestEconomy => draft.Content.TieredQuests.GetTieredQuestEconomyById(name) is not null,
        To.QuestLine => draft.Content.TieredQuests.GetTieredQuestById(name) is not null,
        To.Range => draft.Content.BattleRoles.GetBattleRange(name) is not null,
        To.Reward => draft.Content.Rewards.GetEntity(name) is not null,
        To.ShopSection => draft.Content.Shop.GetTable<SectionData>().Any(section => section.Id == name),
        To.Slot => draft.Content.Slots.GetEntityByName(name)?.GetComponent<SlotData>() is not null,
        To.Specialty => draft.Content.BattleRoles.GetBattleSpecialty(name) is not null,
        To.Subtag => draft.Content.BattleRoles.GetBattleSubtag(name) is not null,
        To.Table => draft.Content.Tables.GetTable<DoubleTableData>(name) is not null,
        To.TeamRestriction => draft.Content.Battles.GetTeamRestrictionDataByName(name) is not null,
        To.TextTable => draft.Content.Tables.GetTable<StringTableData>(name) is not null,
        To.TipTrigger => draft.Content.BattleRoles.GetTipTriggerData(name) is not null,
        To.TriggeredOffer => draft.Content.DynamicOffers.GetOfferById(name) is not null,
        _ => draft.Surroundings?.Has(target, name) ?? true,
    };

    /// <summary>What may be meant, and where such a thing is added.</summary>
    private static string Advise(ContentDraft draft, To target, string name)
    {
        // A line is there with another face more often than it is misspelt.
        if (target == To.Text && Line().Match(name) is { Success: true, Value: var line } && draft.Surroundings?.NamesOf(target).FirstOrDefault(text => Line().Match(text).Value == line) is { } other)
        {
            // Both names are cut before the face: "dial_harbour_3_happy" and "dial_harbour_3_sad"
            // are each "dial_harbour_3". Returning here leaves out the advice to add a text, since
            // the line itself is there.
            return $" There is \"{other}\", which ends with the speaker's face. Write the same face in both.";
        }

        // Candidates for the spelling hint are of the kind that was asked for, but a great dragon
        // is sought among dragons of any species. Without surroundings the other kinds have no
        // candidates.
        var known = target switch
        {
            To.Adjustment => draft.Content.BossAdjustments.GetAllEntities().Select(static entry => entry.Name!),
            To.Dragon or To.GreatDragon => draft.Content.Dragons.GetTable<DragonData>().Select(static dragon => dragon.Id!),
            To.Reward => draft.Content.Rewards.GetAllEntities().Select(static entry => entry.Name!),
            _ => draft.Surroundings?.NamesOf(target) ?? [],
        };
        // The length of the hint decides below how the next sentence starts, so no hint has to
        // mean an empty string.
        var hint = Spelling.Hint(name, known);
        // With a hint, a missing bundle ends in "Or add it to content/bundles.xml.", and without
        // one in "Add it to content/bundles.xml." A kind that isn't in Homes gets the hint alone.
        return hint + (Homes.TryGetValue(target, out var home) ? $" {(hint.Length > 0 ? "Or add" : "Add")} it to content/{home}." : "");
    }

    /// <summary>"QuestLine" becomes "quest line".</summary>
    private static string Describe(To target) => Capital().Replace(target.ToString(), " $0").TrimStart().ToLowerInvariant();

    /// <summary>
    /// The order of the cases matters. A table of weights is an IDictionary too, but its names are
    /// the keys; one case further down its numbers would be searched instead, and give nothing.
    /// Other maps hold names in their values, which are searched in turn. Numbers and enums become
    /// text, so that IsThere can take them like names. Null gives no names.
    /// </summary>
    private static IEnumerable<string> NamesIn(object? value) => value switch
    {
        string name => [name],
        int or long or Enum => [$"{value}"],
        OrderedDictionary<string, double> weights => weights.Keys,
        IDictionary map => map.Values.Cast<object?>().SelectMany(NamesIn),
        IEnumerable<string> names => names,
        _ => [],
    };

    /// <summary>What somebody says, whatever his face.</summary>
    [GeneratedRegex(@"^dial_.+_\d+(?=_[a-z]+$|$)")]
    private static partial Regex Line();

    /// <summary>
    /// It matches the first letter too, so Describe has to trim the space that this puts in front.
    /// </summary>
    [GeneratedRegex("[A-Z]")]
    private static partial Regex Capital();

    /// <summary>
    /// Three or four pairs of hex digits after the sign: "#FF8800" and "#FF8800CC" pass, "#F80" and
    /// the name of a colour don't.
    /// </summary>
    [GeneratedRegex("^#([0-9A-Fa-f]{2}){3,4}$")]
    private static partial Regex Colour();
}
