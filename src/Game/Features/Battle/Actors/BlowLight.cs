using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The light in which a dragon stands for a moment when it is hit, in the colour of who has struck. It comes and goes softly, and several blows in a
/// row keep it on: flashing with each of them, it would flicker.
/// </summary>
/// <param name="look">At its brightest.</param>
/// <param name="share">How much of that this dragon takes.</param>
internal sealed class BlowLight(Material look, float share)
{
    private const float SecondsOfBlow = 0.1f;
    private const float SecondsToRise = 0.05f;
    private const float SecondsToFade = 0.25f;

    /// <summary>So few looks are soon all made.</summary>
    private const int Steps = 12;

    private static readonly Dictionary<(Material, TileColor?, int), Material> Looks = [];

    private float _left;
    private float _strength;

    /// <summary>Who has struck first, until the light is out. White where nobody has.</summary>
    public TileColor? Striker { get; set; }

    public void Strike() => _left = SecondsOfBlow;

    /// <returns>None without light.</returns>
    public Material? Pass(float seconds)
    {
        _strength = Math.Clamp(_strength + (_left > 0 ? seconds / SecondsToRise : -seconds / SecondsToFade), 0, 1);
        _left -= seconds;
        var step = (int)MathF.Round(_strength * share * Steps);
        if (step > 0)
        {
            return GetLook(step);
        }

        Striker = _left > 0 ? Striker : null;
        return null;
    }

    private Material GetLook(int step)
    {
        if (!Looks.TryGetValue((look, Striker, step), out var lit))
        {
            Looks[(look, Striker, step)] = lit = look.Copy();
            lit.SetFloat(Material.Flash, look.GetFloat(Material.Flash) * step / Steps);
            if (Striker is { } color)
            {
                lit.SetColor(Material.FlashColor, Color.Lerp(AssetDatabase.GetTileColorsAssets("gems")!.GetColor(color), Color.White, 0.25f));
            }
        }

        return lit;
    }
}
