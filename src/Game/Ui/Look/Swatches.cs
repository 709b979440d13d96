/*
 * Gives each colour a property that looks it up by a name of the form group/colour whenever it is
 * read; nothing is cached here.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The colours that code chooses between. The content says what they are.</summary>
public static class Swatches
{
    /// <summary>
    /// A missing name throws only when its property is first read, not at start, so a new property
    /// needs its palette entry along with it.
    /// </summary>
    private static Color Find(string name) => NamedColors.TryFind(name, out var color)
        ? color
        : throw new UserErrorException($"There is no colour \"{name}\". Add it to content/look/palettes.json.");

    public static class Buttons
    {
        public static Color Default => Find("Buttons/Default");

        public static Color ConfirmActive => Find("Buttons/ConfirmActive");

        public static Color ConfirmBlocked => Find("Buttons/ConfirmBlocked");
    }

    public static class Notifications
    {
        public static Color Green => Find("Notifications/Green");

        public static Color Red => Find("Notifications/Red");
    }

    public static class ProgressBar
    {
        public static Color Fill => Find("ProgressBar/Fill");

        public static Color MaxCapacity => Find("ProgressBar/MaxCapacity");
    }
}
