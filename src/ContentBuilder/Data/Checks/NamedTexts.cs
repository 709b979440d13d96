/*
 * Works out text keys from content and asks the draft whether it has them. FindMissing takes the
 * keys that KeysOf makes for each component and returns those without a text. FindUnsaid goes the
 * other way: for a dialogue of two parts it looks for a text numbered 3, plain or with a mood at
 * its end, which would never be spoken. It finds nothing when the draft has no surroundings.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Finds texts whose keys the game makes from the names of content: those that are missing, and lines that nobody says.</summary>
public static class NamedTexts
{
    /// <summary>
    /// Goes through the components of all entities in all databases. A key that several components
    /// share comes back once for each of them.
    /// </summary>
    public static IEnumerable<(Entity Entry, string Key)> FindMissing(ContentDraft draft) =>
        from database in draft.Content.Databases
        from entity in database.GetAllEntities()
        from component in entity.GetComponents()
        from key in KeysOf(component)
        where !draft.HasText(key)
        select (entity, key);

    /// <summary>What would be the next line of a conversation.</summary>
    public static IEnumerable<(Entity Entity, string Key)> FindUnsaid(ContentDraft draft) =>
        from entity in draft.Surroundings is null ? [] : draft.Content.Dialogues.GetAllEntities()
        from dialogue in entity.GetComponents<DialogueData>()
        let next = $"dial_{dialogue.Id}_{(dialogue.DialogueParts?.Count ?? 0) + 1}"
        from mood in Enum.GetNames<Mood>().Select(static mood => $"_{mood}").Prepend("")
        let key = (next + mood).ToLowerInvariant()
        where draft.HasText(key)
        select (entity, key);

    /// <summary>
    /// The narrower cases for dragons stand first: one with a look id is named by another key, and
    /// a great dragon needs just a name. Effects on the board share one text, while others are
    /// numbered by their place among all effects, so a board effect followed by another gives
    /// _content and _mstr_1. Components that need no text give an empty list.
    /// </summary>
    private static IEnumerable<string> KeysOf(IComponent component) => component switch
    {
        DragonData dragon when WorldAlphaUtil.GetLookId(dragon.Id) != null => [$"dragon_name_{WorldAlphaUtil.GetAlphaNameLocKey(dragon)}"],
        DragonData dragon when dragon.Species.IsAlphaSpecies() => [$"dragon_name_{dragon.Id}"],
        DragonData dragon =>
        [
            $"dragon_name_{dragon.Id}", $"dragon_bio_{dragon.Id}_0", $"dragon_bio_{dragon.Id}_1", $"dragon_bio_{dragon.Id}_2",
            $"dragon_species_{dragon.Species.GetCode()}", $"dragon_fire_{dragon.Species.GetCode()}", $"dragon_habitat_{DragonUtils.GetHabitat(dragon.Id!)}",
        ],
        AbilityData ability =>
        [
            $"{ability.Guid}_title".ToLowerInvariant(),
            .. (ability.Effects ?? []).Select((effect, at) =>
                (effect.TargetType == AbilityContextType.Board ? $"{ability.Guid}_content" : $"{ability.Guid}_mstr_{at}").ToLowerInvariant()),
        ],

        // The first two hits have a line each, below that of the multi-hit itself.
        MultiAbilityData multi => (multi.ContainedPoolIDs ?? []).Take(2).Select((_, at) => $"ab_{multi.MultihitID}_mstr_{at + 1}".ToLowerInvariant()),
        SectionData { Id: not ShopDatabase.PvpMiscSectionId } section => [section.Id!],
        SlotData slot => [slot.TitleKey, slot.MessageKey],
        _ => [],
    };
}
