namespace Kelvar;

/// <summary>The light in which a region or a battle is shown, by its difficulty.</summary>
public enum DifficultyGraphicSetting
{
    Day = 0,
    Dusk = 1,
    Night = 2,
}
