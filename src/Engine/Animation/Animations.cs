/*
 * Decodes the bytes the shelf supplies for a name as UTF-8 and has AnimationReader parse them,
 * with a path such as "animations/walk.xml" built from that name.
 */
using System.Text;

namespace Kelvar.Engine;

/// <summary>The animations of the content by name.</summary>
public static class Animations
{
    internal static readonly ContentShelf<AnimationController> Shelf =
        new("animations", static (name, data) => AnimationReader.Read(Encoding.UTF8.GetString(data), $"animations/{name}.xml"));

    public static AnimationController Get(string name) => Shelf.Get(name);

    public static AnimationController? Find(string name) => Shelf.Find(name);
}
