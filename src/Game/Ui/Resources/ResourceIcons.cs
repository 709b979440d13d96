using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The picture of each resource.</summary>
public sealed partial class ResourceIcons : Component, ISelfValidating
{
    [Authored]
    public List<ResourceIcon> Icons { get; set; } = [];

    public ResourceIcon? GetIcon(ResourceType type) => Icons.Find(icon => icon.Type == type);

    /// <summary>What can be won in battles. Nothing while the table has mistakes.</summary>
    public IReadOnlyList<ResourceType> GetLootableResourceTypes() =>
        !IsValid(null) ? [] : [.. Icons.Select(static icon => icon.Type).Where(static type => type != ResourceType.Medal)];

    public bool IsValid(string? fallbackName) => !FindProblems().Any();

    /// <summary>Each resource stands there once, with a picture that no other has. Only new opponents need none.</summary>
    public IEnumerable<string> FindProblems()
    {
        for (var i = 0; i < Icons.Count; i++)
        {
            var icon = Icons[i];
            if (Icons.FindIndex(other => other.Type == icon.Type) is var type && type < i)
            {
                yield return $"The resourceDrop asset already contains a resource of type {icon.Type} in both position {type} and {i}";
            }

            if (icon.Icon.ReferenceIsNull && icon.Type != ResourceType.ArenaReroll)
            {
                yield return $"The resourceDrop asset sprite is null at position {i}";
            }

            if (!icon.Icon.ReferenceIsNull && Icons.FindIndex(other => other.Icon.AssetName == icon.Icon.AssetName) is var picture && picture < i)
            {
                yield return $"The resourceDrop asset already the sprite {icon.Icon.AssetName} in both position {picture} and {i}";
            }
        }
    }
}

/// <summary>A resource and its picture.</summary>
public sealed partial class ResourceIcon
{
    [Authored]
    public ResourceType Type { get; set; }

    [Authored]
    public SpriteBundledRef Icon { get; set; } = new();
}
