using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The icons of the classes of dragons.</summary>
public sealed partial class DragonClassIcons : Component
{
    [Authored]
    public List<DragonClassIcon> Icons { get; set; } = [];

    public DragonClassIcon? GetIcon(DragonClass dragonClass) => Icons.Find(icon => icon.DragonClass == dragonClass);

    /// <summary>A class with its plain and its coloured icon.</summary>
    public sealed partial class DragonClassIcon
    {
        [Authored]
        public DragonClass DragonClass { get; set; }

        [Authored]
        public SpriteBundledRef Icon { get; set; } = new();

        [Authored]
        public SpriteBundledRef ColorIcon { get; set; } = new();
    }
}
