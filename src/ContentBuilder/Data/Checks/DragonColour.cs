using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What shows a dragon's class to the player: where it lives, by the letters in its id, and the colour of its look.</summary>
public static class DragonColour
{
    public static (string Habitat, string Palette) Of(DragonClass type) => type switch
    {
        DragonClass.Defender => ("tu", "blue"),
        DragonClass.Tactical => ("fo", "green"),
        DragonClass.Savage => ("vo", "red"),
        DragonClass.Cunning => ("sw", "purple"),
        DragonClass.Valorous => ("wi", "yellow"),
        _ => ("", ""),
    };
}
