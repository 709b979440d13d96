using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The picture of each resource.</summary>
public sealed partial class ResourceIcons : Component
{
    [Authored]
    public List<ResourceIcon> Icons { get; set; } = [];

    public ResourceIcon? GetIcon(ResourceType type) => Icons.Find(icon => icon.Type == type);

    /// <summary>What can be won in battles. Nothing while the table has mistakes.</summary>
    public IReadOnlyList<ResourceType> GetLootableResourceTypes() =>
        FindProblems().Any() ? [] : [.. Icons.Select(static icon => icon.Type).Where(static type => type != ResourceType.Medal)];

    /// <summary>Each resource stands there once, with a picture that no other has. Only new opponents need none.</summary>
    public IEnumerable<string> FindProblems()
    {
        for (var i = 0; i < Icons.Count; i++)
        {
            var icon = Icons[i];
            if (Icons.FindIndex(other => other.Type == icon.Type) is var type && type < i)
            {
                yield return $"{icon.Type} stands at both {type} and {i}.";
            }

            if (icon.Icon == null && icon.Type != ResourceType.ArenaReroll)
            {
                yield return $"{icon.Type} at {i} has no picture.";
            }

            if (icon.Icon != null && Icons.FindIndex(other => other.Icon == icon.Icon) is var picture && picture < i)
            {
                yield return $"{icon.Icon.Name} is the picture at both {picture} and {i}.";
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
    public Sprite? Icon { get; set; }
}
