/*
 * Turns pointer events around the dragon into parameters of the stage's animator. A click is
 * offered to the toys first and counts as a tap on the dragon only if none takes it. A drag sets
 * the pet flag, and while it lasts OnFrame eases the finger's place into the two finger
 * parameters. A non-null _dragStart marks a stroke under way, and Reset ends it, both after a drag
 * and on disabling.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using static Kelvar.NurturingConfig;

namespace Kelvar;

/// <summary>The area around the dragon: stroking it pets the dragon, a tap makes it hop, and poking it again and again annoys it.</summary>
public sealed partial class NurturingInteraction : Component, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    [Authored] private NurturingConfig _config;
    [Authored] private NurturingStage _stage;

    /// <summary>Follows the finger, with the ring and the hearts.</summary>
    [Authored] private RectTransform _envTarget;
    [Authored] private GameObject _petVfx;
    [Authored] private Particles _hearts;

    /// <summary>
    /// Target from 0 to 1 on both axes; _blended trails behind it.
    /// </summary>
    private Vector2 _finger;
    private Vector2 _blended;
    private int _tapCount;
    private double? _dragStart;

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    public void OnPointerDown(PointerEvent pointer)
    {
        // Must come first: the blended place starts from the new _finger, so a stroke doesn't
        // slide in from where the last one ended.
        FollowFinger(pointer);
        (_blended, _petVfx.Active) = (_finger, true);
        _stage.Dragon?.SetTrigger(DragonBlinkParam);
    }

    public void OnPointerUp(PointerEvent pointer) => _petVfx.Active = false;

    public void OnPointerClick(PointerEvent pointer)
    {
        // A click that arrives before the drag has ended belongs to the stroke and is no tap.
        if (_dragStart != null)
        {
            return;
        }

        if (_stage.Environment?.Poke(pointer.WorldPosition, _stage.Figure) == true)
        {
            return;
        }

        var isTooMuch = ++_tapCount >= _config.AnnoyNumberOfTaps;
        _tapCount = isTooMuch ? 0 : _tapCount;
        _stage.Dragon?.SetTrigger(isTooMuch ? AnnoyDragonParam : GreetDragonParam);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        (_dragStart, _tapCount) = (FrameTime.GameTime, 0);
        _stage.Dragon?.SetBool(PetDragonParam, true);
        _hearts.Play();
        // DragonPet is reached only for a species that can be trained, and the missions hear the
        // new count only when it returns true.
        if (Model.CurrentPlayerDragonData is { } dragon && dragon.Data!.Species.CanBeTrained() && Model.DragonPet(dragon.Uid))
        {
            ApplicationFacade.GetModel<MissionsModel>().TellOfPetted(Model.PetDragonUids.Count);
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        FollowFinger(pointer);
        // Stays hidden if Reset has ended the stroke while the finger still moves.
        _petVfx.Active = _dragStart != null;
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (_dragStart is { } start && Model.CurrentPlayerDragonData is { } dragon)
        {
            ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudPet.Invoke(dragon.Id, (float)(FrameTime.GameTime - start));
        }

        Reset();
    }

    public void Reset()
    {
        _dragStart = null;
        _tapCount = 0;
        _petVfx.Active = false;
        _hearts.Stop();
        // Reset also runs on disabling, when the figure may already be destroyed.
        if (_stage.Dragon is { IsAlive: true } dragon)
        {
            dragon.SetBool(PetDragonParam, false);
        }
    }

    protected override void OnDisabled() => Reset();

    protected override void OnFrame()
    {
        if (_dragStart != null)
        {
            // A frame of 0.02 s at speed 20 closes 0.02 * 20 / 2 = 0.2 of the gap. The cap at 1
            // keeps a long frame from overshooting.
            _blended = Vector2.Lerp(_blended, _finger, Math.Min(FrameTime.DeltaTime * _config.FollowFingerBlendSpeed / 2, 1));
            _stage.Dragon?.SetFloat(FingerXParam, _blended.X);
            _stage.Dragon?.SetFloat(FingerYParam, _blended.Y);
        }
    }

    private void FollowFinger(PointerEvent pointer)
    {
        _envTarget.Position = pointer.WorldPosition;
        // With a left edge at -200 and a width of 400, a local x of 100 gives 300 / 400 = 0.75.
        _finger = Vector2.Clamp((_envTarget.LocalPosition.AsVector2() - Transform.Rect.Min) / Transform.Size, Vector2.Zero, Vector2.One);
    }
}
