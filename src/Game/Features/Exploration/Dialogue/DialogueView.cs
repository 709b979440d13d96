/*
 * Shows the dialogue parts held by ExplorationModelV2 one after another. OnEnterView resets the
 * whole state and shows the first part. Each tap reaches OnNextPressed, which ends the talk,
 * changes sides for a new speaker, or swaps the text in place for the same one.
 * _animationInProgress locks out further taps until the animator reports back, while OnFrame steps
 * the running sequence by hand. Skipping, backing out and the last tap meet in EndDialogue, whose
 * sequence removes the view and then raises DialogueOver and CloseDialog.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Plays the dialogue that the exploration model holds, a line for each tap. Each new speaker takes the other side.</summary>
public sealed partial class DialogueView : NavigationView, IAnimationListener, IClickTaker
{
    /// <summary>
    /// The triggers and state names used below must match this list. Some are put together from
    /// Side, such as "Left" + "UpdateIdle", so a search for the full name won't find where they are
    /// used.
    /// </summary>
    [Authored, AnimationNeeds(
        Parameters = ["Left", "Right", "Update", "End"],
        States = ["Init", "LeftUpdateIdle", "RightUpdateIdle", "LeftClose", "RightClose"],
        Events = [nameof(OnAnimationEnd)])]
    private Animator _animator;

    [Authored] private Label _characterName;
    [Authored] private Label _text;
    [Authored] private DialoguePortrait _leftPortrait;
    [Authored] private DialoguePortrait _rightPortrait;
    [Authored] private GameObject _skipButton;
    [Authored] private Label _skipButtonText;
    [Authored] private RectTransform _dialogPanel;
    [Authored] private Picture _namePlate;
    [Authored] private Sprite _friendPlate;
    [Authored] private Sprite _foePlate;

    /// <summary>A talk can come up just as the player taps something else. That tap must not turn its first page. The entrance is part of the time.</summary>
    private const float FirstLookSeconds = 0.55f;

    /// <summary>Skipping lies where the tabs have just been. Whoever was on his way to one of them would lose the whole talk.</summary>
    private const float SecondsUntilSkip = 1;

    private List<DialoguePart> _parts = [];
    private int _currentDialoguePartIndex;
    /// <summary>
    /// Picks the portrait, the plate's corner, the trigger and the animator states alike, so it
    /// must be flipped before any of them is used for a new speaker.
    /// </summary>
    private bool _rightSide;
    /// <summary>
    /// True from the entrance or an accepted tap until OnAnimationEnd. Meanwhile OnNextPressed
    /// ignores taps.
    /// </summary>
    private bool _animationInProgress;
    /// <summary>
    /// Once set, it stays so until the next OnEnterView, which makes the ending run only once per
    /// showing.
    /// </summary>
    private bool _isEnding;
    private float _sinceOpened;

    /// <summary>The step that a tap has begun. Stepped by hand, so that it outlasts a screen that covers this one.</summary>
    private IEnumerator? _sequence;

    public override bool FullyOccludes => false;

    public override bool ChangesPicture => false;

    public override bool AdmitsUnasked => false;

    /// <summary>Who clicks while it leaves means what lies below.</summary>
    public bool TakesClicks => !_isEnding;

    private string Side => _rightSide ? "Right" : "Left";

    public override IEnumerator OnEnterView()
    {
        // Without a dialogue the list is empty, and the view closes again through EndDialogue, so
        // DialogueOver is still raised for whoever waits for it.
        _parts = ApplicationFacade.GetModel<ExplorationModelV2>().CurrentDialogueData?.DialogueParts ?? [];
        _rightSide = false;
        _isEnding = false;
        _animationInProgress = true;
        _sequence = null;
        _sinceOpened = 0;
        HideBars();
        _leftPortrait.Hide();
        _rightPortrait.Hide();
        _skipButtonText.Text = LocalizationManager.GetLocalizedValue("global_skip_button");
        // A trigger left set by an earlier showing could otherwise fire in this one. "Left" isn't
        // among them because it is set just below, after the jump to Init has been applied.
        Array.ForEach(["Right", "Update", "End"], _animator.ResetTrigger);
        _animator.Play("Init");
        _animator.Advance(0);
        _animator.SetTrigger("Left");
        if (_parts.Count > 0)
        {
            SetDialoguePart(0);
        }
        else
        {
            EndDialogue();
        }

        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        // Whatever covered this view may have set its own bars, so they are hidden again.
        HideBars();
        yield break;
    }

    public override void OnBackOut() => EndDialogue();

    public void OnNextPressed()
    {
        if (_animationInProgress || _isEnding || _sinceOpened < FirstLookSeconds)
        {
            return;
        }

        // Locked before the branches, since each of them starts an animation. With three parts, a
        // tap on index 2 gives 3, which is at the end; a tap on index 1 gives 2, which is still
        // shown.
        _animationInProgress = true;
        var next = _currentDialoguePartIndex + 1;
        if (IsAtEnd(next))
        {
            EndDialogue();
        }
        else if (MustSwitchSides(next))
        {
            // The side turns first, because SetDialoguePart fills the portrait of the current side
            // and the trigger below is named after it.
            _rightSide = !_rightSide;
            SetDialoguePart(next);
            _animator.SetTrigger(Side);
        }
        else
        {
            _sequence = ExecuteUpdateSequence();
        }
    }

    public void OnSkipPressed()
    {
        // Unlike a tap for the next line, skipping doesn't wait for a running animation, only for
        // the time since opening.
        if (_sinceOpened >= SecondsUntilSkip)
        {
            EndDialogue();
        }
    }

    public void OnAnimationEnd() => _animationInProgress = false;

    /// <summary>
    /// Only one event is declared for this animator, so its name isn't looked at.
    /// </summary>
    void IAnimationListener.OnAnimationEvent(AnimationEvent reached) => OnAnimationEnd();

    /// <summary>Both speakers come and go where a banner would hang.</summary>
    protected override void OnEnabled() => ApplicationFacade.GetEventBus<NavigationEventBus>().EnableTopBannerNotifications.HoldBy(this);

    protected override void OnFrame()
    {
        _sinceOpened += FrameTime.SteadyDeltaTime;
        // A step is taken only when the last yielded wait is over. The final comparison matters
        // because the step itself may have put another sequence in place, for instance when a
        // listener of DialogueOver opens the view anew; that one must not be cleared.
        if (_sequence is { } running && running.Current is not Waitable { KeepWaiting: true } && !running.MoveNext() && running == _sequence)
        {
            _sequence = null;
        }
    }

    private static void HideBars()
    {
        var events = ApplicationFacade.GetEventBus<NavigationEventBus>();
        events.SetTopBarLayout.Invoke(default);
        events.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
    }

    private void EndDialogue()
    {
        // Replaces an update sequence that is still under way, so its text change no longer
        // happens.
        if (!_isEnding)
        {
            (_isEnding, _sequence) = (true, ExecuteEndSequence());
        }
    }

    private bool IsAtEnd(int index) => index >= _parts.Count;

    /// <summary>
    /// Looks one part back and reads the part itself, so index must lie between 1 and the last one.
    /// OnNextPressed asks IsAtEnd first.
    /// </summary>
    private bool MustSwitchSides(int index) => _parts[index].Character != _parts[index - 1].Character;

    private IEnumerator ExecuteUpdateSequence()
    {
        // The first "Update" leads to the idle state in which the text is exchanged, the second
        // one leads out of it. The index is read only after the wait.
        _animator.SetTrigger("Update");
        yield return _animator.WaitForState($"{Side}UpdateIdle");
        SetDialoguePart(_currentDialoguePartIndex + 1);
        _animator.SetTrigger("Update");
    }

    private IEnumerator ExecuteEndSequence()
    {
        _animator.SetTrigger("End");
        yield return _animator.WaitForState($"{Side}Close");
        yield return _animator.WaitForStateEnd($"{Side}Close");
        // The view goes before the events are raised, because their listeners may open the next
        // screen at once.
        ApplicationFacade.GetManager<KelvarNavigationManager>().RemoveView<DialogueView>();
        ApplicationFacade.GetEventBus<DialogueEventBus>().DialogueOver.Invoke();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().CloseDialog.Invoke();
    }

    /// <summary>The arrow stays for the last line too, or a talk of one line would have nothing that tells to tap.</summary>
    private void SetDialoguePart(int index)
    {
        var part = _parts[_currentDialoguePartIndex = index];
        SetCharacter(part.Character, part.GetMood());
        // Skipping is offered while another part follows: with three parts at index 0 and 1, but
        // not at 2.
        _skipButton.Active = !IsAtEnd(index + 1);
        _text.Text = LocalizationManager.GetLocalizedValue(part.TextKey ?? "");
        AudioPlayer.PlayOnce(AudioEvents.Exploration.GetOpenDialogue());
        _dialogPanel.RebuildLayout();
    }

    private void SetCharacter(Character character, Mood mood)
    {
        // Without an asset the portrait stays as it was, while plate and name still change.
        if (AssetDatabase.GetCharacterAsset(character) is { } asset)
        {
            (_rightSide ? _rightPortrait : _leftPortrait).Show(asset, mood);
        }

        var plate = _namePlate.Transform;
        // The offset is read before the plate is pinned to the other corner and written back with
        // the sign of that side: 40 becomes -40 on the right and 40 again on the left. As only the
        // sign is set, repeated calls on one side change nothing.
        var offset = plate.AnchoredPosition;
        plate.PinTo(new Vector2(_rightSide ? 1 : 0, 1));
        plate.AnchoredPosition = offset with { X = MathF.CopySign(offset.X, _rightSide ? -1 : 1) };
        // The range relies on the generals standing next to each other in the enum.
        _namePlate.Art = character is >= Character.General1 and <= Character.General5 ? _foePlate : _friendPlate;
        _characterName.Text = LocalizationUtils.GetCharacterName(character);
    }
}
