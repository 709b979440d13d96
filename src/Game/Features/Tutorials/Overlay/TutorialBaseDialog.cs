using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>What people say in a tutorial, a line for each tap.</summary>
public abstract partial class TutorialBaseDialog : Component
{
    [Authored] private Label _characterName;
    [Authored] private Label _text;
    [Authored] private GameObject _nextArrow;
    [Authored] private RectTransform _dialogPanel;

    /// <summary>It can come up just as the player taps something else. That tap must not turn its first page.</summary>
    private const double FirstLookSeconds = 0.5;

    private List<DialoguePart> _parts = [];
    private int _currentDialoguePartIndex;
    private Action? _onEndDialogCallback;
    private double _readableFrom;
    private double _readFrom;

    /// <summary>There was time enough to read the line.</summary>
    public bool IsRead => FrameTime.WatchedTime >= _readFrom;

    protected bool IsReadable => FrameTime.WatchedTime >= _readableFrom;

    protected bool IsAtLastPart => IsAtEnd(_currentDialoguePartIndex + 1);

    public virtual void Show(DialogueData dialogData, Action? onEnd)
    {
        (_parts, _onEndDialogCallback) = (dialogData.DialogueParts ?? [], onEnd);
        _readableFrom = FrameTime.WatchedTime + FirstLookSeconds;
        SetDialoguePart(0);
    }

    public void OnNextPressed()
    {
        if (!IsReadable)
        {
            return;
        }

        if (IsAtLastPart)
        {
            EndDialogue();
        }
        else
        {
            SetDialoguePart(_currentDialoguePartIndex + 1);
        }
    }

    protected abstract void SetCharacterSprite(DialoguePart part);

    protected virtual void EndDialogue()
    {
        _nextArrow.Active = false;
        _onEndDialogCallback?.Invoke();
    }

    private bool IsAtEnd(int index) => index >= _parts.Count;

    /// <summary>The arrow stays for the last line too: nothing else tells a new player that a tap goes on.</summary>
    private void SetDialoguePart(int index)
    {
        if (IsAtEnd(index))
        {
            return;
        }

        var part = _parts[_currentDialoguePartIndex = index];
        SetCharacterSprite(part);
        _characterName.Text = LocalizationUtils.GetCharacterName(part.Character);
        _text.Text = LocalizationManager.GetLocalizedValue(part.TextKey ?? "");
        _readFrom = FrameTime.WatchedTime + StringUtil.GetSecondsToRead(_text.Text);
        AudioPlayer.PlayOnce(AudioEvents.Exploration.GetOpenDialogue());
        _dialogPanel.RebuildLayout();
    }
}
