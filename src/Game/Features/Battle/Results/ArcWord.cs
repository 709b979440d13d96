using System.Collections;
using System.Numerics;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>A large word on a bow, whose letters drop in one after the other.</summary>
public sealed partial class ArcWord : Component
{
    private const float SecondsBetweenLetters = 0.07f;

    /// <summary>A label with nothing but a space has no width.</summary>
    private const float SpaceWidth = 56;

    [Authored] private string _key = "";

    /// <summary>Each is drawn for all letters before the next, so that no outline covers a neighbour. They drop by their own animation.</summary>
    [Authored] private List<ArcLetter> _layers = [];
    [Authored] private float _spacing;

    /// <summary>How much lower than the middle the ends of the rectangle are, and by how many degrees a letter leans there.</summary>
    [Authored] private float _bow;
    [Authored] private float _lean;

    protected override void OnEnabled()
    {
        Transform.DestroyChildren();
        var word = LocalizationManager.GetLocalizedValue(_key);
        var layers = _layers.ConvertAll(layer => word.Select(letter => layer.Instantiate(Transform).Show(letter)).ToList());
        var widths = layers[^1].Zip(word, (letter, sign) => (sign == ' ' ? SpaceWidth : letter.Width) + _spacing).ToList();
        var (total, half) = (widths.Sum(), Transform.Size.X / 2);
        var scale = Math.Min(1, 2 * half / total);
        foreach (var letters in layers)
        {
            var x = -total / 2;
            foreach (var (letter, width) in letters.Zip(widths))
            {
                var side = (x + width / 2) * scale / half;
                letter.Place(new Vector2(side * half, -_bow * side * side), -_lean * side, scale);
                x += width;
            }
        }

        StartRoutine(Drop(layers));
    }

    private static IEnumerator Drop(List<List<ArcLetter>> layers)
    {
        for (var i = 0; i < layers[0].Count; i++)
        {
            yield return new WaitForSeconds(SecondsBetweenLetters);
            layers.ForEach(letters => letters[i].GameObject.Active = true);
        }
    }
}

/// <summary>One layer of one letter of an <see cref="ArcWord"/>.</summary>
public sealed partial class ArcLetter : Component
{
    [Authored] private Label _label;

    public float Width => _label.PreferredWidth;

    public ArcLetter Show(char letter)
    {
        (_label.Text, GameObject.Active) = (letter.ToString(), false);
        return this;
    }

    public void Place(Vector2 place, float degrees, float scale)
    {
        Transform.AnchoredPosition = place;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));
        Transform.LocalScale = new Vector3(scale, scale, 1);
    }
}
