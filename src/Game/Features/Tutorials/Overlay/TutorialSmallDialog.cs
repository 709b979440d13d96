using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A speech bubble with the speaker's face, which leaves the screen in sight.</summary>
public sealed partial class TutorialSmallDialog : TutorialBaseDialog
{
    /// <summary>A medal with the speaker's head, on which his face is laid.</summary>
    [Authored] private Picture _characterImage;

    [Authored] private PersonFace _face;
    [Authored] private RectTransform _facePlace;

    [Authored, AnimationNeeds(Parameters = ["speak"])]
    private Animator _medal;

    [Authored] private GameObject _continueButton;
    [Authored] private RectTransform _container;
    [Authored] private GameObject _darkBackground;

    /// <summary>Takes the taps on the bubble itself.</summary>
    [Authored] private GameObject _closeButton;

    /// <summary>Hides the menus' bar where the bubble would leave only stumps of its labels.</summary>
    [Authored] private RectTransform _lowerBar;

    /// <summary>A hole goes with it, and a tap there ends the step.</summary>
    public bool WithForcedFlow { get; set; }

    /// <summary>What the player does by himself ends the step, such as his next move on the board, so nothing may take it from him.</summary>
    public bool WaitsForDeed { get; set; }

    /// <summary>A tap on the bubble takes it away, where it would otherwise do something to what lies below.</summary>
    public bool ClosesOnTap { get; set; }

    public bool HasReachedEnd { get; private set; }

    public Vector2 Position { get; set; }

    public Vector2 AnchorMin { get; set; }

    public Vector2 AnchorMax { get; set; }

    public bool ShowDarkBackground { get; set; }

    public void Place(TutorialDialogInfo place)
    {
        Position = new Vector2(place.MiniDialogOffsetX, place.MiniDialogOffsetY);
        AnchorMin = new Vector2((float)place.MiniDialogAnchorMinX, (float)place.MiniDialogAnchorMinY);
        AnchorMax = new Vector2((float)place.MiniDialogAnchorMaxX, (float)place.MiniDialogAnchorMaxY);
    }

    public override void Show(DialogueData dialogData, Action? onEnd)
    {
        _container.AnchorMin = AnchorMin;
        _container.AnchorMax = AnchorMax;
        _container.AnchoredPosition = Position;
        _darkBackground.Active = ShowDarkBackground;
        _closeButton.Active = ClosesOnTap;
        _lowerBar.GameObject.Active = Position.Y < _lowerBar.AnchoredPosition.Y + (_lowerBar.Size.Y / 2);
        base.Show(dialogData, onEnd);
        if ((WithForcedFlow || WaitsForDeed) && IsAtLastPart)
        {
            EndDialogue();
        }
    }

    public void OnCloseTapped() => _container.GameObject.Active = false;

    /// <summary>What has been followed need not be read again, although the step goes on until the next move.</summary>
    public void OnLookedAround()
    {
        if (WaitsForDeed && IsReadable)
        {
            OnCloseTapped();
        }
    }

    public bool Covers(Vector2 place) => _container.WorldRect.Contains(place / StageSpace.UnitsPerWorldUnit);

    /// <param name="area">In stage units.</param>
    public bool Covers(Rect area) => _container.GameObject.ActiveInHierarchy
        && _container.WorldRect.Overlaps(new Rect(area.Min / StageSpace.UnitsPerWorldUnit, area.Size / StageSpace.UnitsPerWorldUnit));

    protected override void SetCharacterSprite(DialoguePart part)
    {
        if (AssetDatabase.IconAsset.GetSprite($"Small_{part.Character}") is { } medal && AssetDatabase.GetCharacterAsset(part.Character) is { } person)
        {
            _characterImage.Art = medal.LoadSync();
            _face.Show(person, part.GetMood());
            _facePlace.AnchoredPosition = new Vector2(0, person.HeadDrop * _face.Transform.Size.X / PersonFace.FullWidth);
            _medal.SetTrigger("speak");
        }
    }

    /// <summary>Without a hole the button goes on covering the screen until the server has answered.</summary>
    protected override void EndDialogue()
    {
        HasReachedEnd = true;
        _continueButton.Active = !WithForcedFlow && !WaitsForDeed;
        _darkBackground.Active = false;
        base.EndDialogue();
    }
}
