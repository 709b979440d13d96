using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>What dragons have in common: presets named "all" or after a class or a rarity.</summary>
public sealed class DragonPresetSection : Section
{
    public override string Name => "dragonPresets";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        if (!draft.DragonPresets.TryAdd(name, value))
        {
            throw place.Mistake($"There is already a preset \"{name}\". Rename one of them.");
        }
    }
}

/// <summary>
/// Dragons. What one doesn't say itself comes from the presets of its class, its rarity and "all". "strength" multiplies the three
/// base values.
/// </summary>
public sealed class DragonSection : Section
{
    private const string Strength = "strength";

    public override string Name => "dragons";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var whole = value;
        foreach (var preset in (string?[])[value.Field("classType")?.Text, value.Field("rarity")?.Text, "all"])
        {
            whole = whole.Over(draft.DragonPresets.GetValueOrDefault(preset ?? ""));
        }

        var dragon = RecordBinder.Bind<DragonData>(whole.Without(Strength));
        dragon.Id = name;
        if (whole.Field(Strength) is { } strength)
        {
            var factor = (double)RecordBinder.Value(strength, typeof(double))!;
            dragon.BaseValueHp = (int)(dragon.BaseValueHp * factor);
            dragon.BaseValueAtk = (int)(dragon.BaseValueAtk * factor);
            dragon.BaseValueDef = (int)(dragon.BaseValueDef * factor);
        }

        SetRoles(dragon, draft.RolesOfAbility.GetValueOrDefault(dragon.Ability ?? "", []));
        dragon.SubtagsId ??= draft.TagsOfAbility.GetValueOrDefault(dragon.Ability ?? "");
        draft.Add<DragonDatabase>(place, name, dragon);

        // A reward that gives a dragon is named like the dragon: the game tells by the name who can come out of an egg.
        draft.Add<RewardsDatabase>(place, name, RewardSection.HeadOf(RewardType.Dragon, 1), new DragonRewardData { DragonGuid = name });
    }

    private static void SetRoles(DragonData dragon, string[][] roles)
    {
        if (roles is [[var specialty, var range], ..])
        {
            dragon.SpecialtyId ??= $"specialty_{specialty}";
            dragon.RangeId ??= $"range_{range}";
        }

        // The same word twice, side by side, would only make players wonder what sets them apart.
        if (roles is [_, [var subspecialty, var subrange]] && dragon.SpecialtyId != $"specialty_{subspecialty}")
        {
            dragon.SubspecialtyId ??= $"specialty_{subspecialty}";
            dragon.SubrangeId ??= $"range_{subrange}";
        }
    }
}
