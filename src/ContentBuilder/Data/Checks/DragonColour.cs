using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What shows a dragon's class to the player: where it lives, by the letters in its id, and the colour and the sign of its look.</summary>
public static class DragonColour
{
    public static (string Habitat, string Palette, string Sign) Of(DragonClass type) => type switch
    {
        DragonClass.Defender => ("tu", "blue", "shield"),
        DragonClass.Tactical => ("fo", "green", "leaf"),
        DragonClass.Savage => ("vo", "red", "flame"),
        DragonClass.Cunning => ("sw", "purple", "moon"),
        DragonClass.Valorous => ("wi", "yellow", "sun"),
        _ => ("", "", ""),
    };

    /// <summary>What a resource is called apart from the class that it is for, so that the scales of all colours can be compared.</summary>
    public static string Without(ResourceType resource) => Enum.GetNames<DragonClass>().Aggregate($"{resource}", static (name, type) => name.Replace(type, ""));
}
