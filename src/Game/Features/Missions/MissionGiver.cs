using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The person who looks out of the window of a mission's note.</summary>
public sealed partial class MissionGiver : Component
{
    [Authored] private Picture _window;
    [Authored] private DialoguePortrait _person;

    /// <summary>The first also serves for anybody who is not listed.</summary>
    [Authored] private List<Look> _looks = [];

    public void Show(Character character, bool isPleased)
    {
        var look = _looks.Find(look => look.Character == character) ?? _looks[0];
        (_window.Color, _person.Transform.AnchoredPosition) = (look.Tint, new Vector2(0, look.Height));
        if (AssetDatabase.GetCharacterAsset(character) is { } person)
        {
            _person.Show(person, isPleased ? Mood.Happy : Mood.Calm, speaks: false);
        }
        else
        {
            _person.Hide();
        }
    }

    /// <summary>The colour behind a person, and the height at which the face is in the window.</summary>
    public sealed partial class Look
    {
        [Authored] public Character Character { get; set; }

        [Authored] public Color Tint { get; set; }

        [Authored] public float Height { get; set; }
    }
}
