using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Somebody down to the waist, who breathes, looks about, and nods to each line of his own.</summary>
public sealed partial class DialoguePortrait : Component
{
    [Authored] private GameObject _figure;
    [Authored] private Picture _body;
    [Authored] private Picture _head;
    [Authored] private Picture _features;
    [Authored] private PersonFace _face;

    [Authored, AnimationNeeds(Parameters = ["speak"])]
    private Animator _life;

    private CharacterAsset? _character;

    /// <param name="speaks">Whether he says something new.</param>
    public void Show(CharacterAsset character, Mood mood, bool speaks = true)
    {
        if (character != _character)
        {
            // Shown anew, the figure plays its entrance.
            Hide();
            _character = character;
            (_body.Art, _head.Art) = (character.Body.LoadSync() ?? character.CharacterSprite.LoadSync(), character.Head.LoadSync());
            _figure.Active = true;
        }

        _face.Show(character, mood, speaks);
        if (speaks)
        {
            _life.SetTrigger("speak");
        }
    }

    public void Hide() => (_character, _figure.Active) = (null, false);

    /// <summary>Whoever listens stands in the shade as a whole.</summary>
    protected override void OnLateFrame() => _head.Color = _features.Color = _body.Color;
}
