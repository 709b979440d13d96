using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A speaker in full size, between two black bars.</summary>
public sealed partial class TutorialLargeDialog : TutorialBaseDialog
{
    [Authored] private DialoguePortrait _portrait;

    public void OnSkipPressed() => EndDialogue();

    protected override void SetCharacterSprite(DialoguePart part)
    {
        if (AssetDatabase.GetCharacterAsset(part.Character) is { } person)
        {
            _portrait.Show(person, part.GetMood());
        }
    }
}
