/*
 * Shows a scene of its own beside the sheet and ties a mark on the sheet to a place in that scene.
 * Build makes both and joins them through Follow. From then on CameraScene turns its buildings and
 * moves the mark in every late frame.
 */
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A camera that the player pans, turns and zooms, and a mark of the interface that stays over a building.</summary>
internal sealed class CamerasPage : GalleryPage
{
    public override string Name => "cameras";

    public override string Title => "Cameras";

    public override bool HasPaper => false;

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        // The scene has no parent, so it wouldn't go away with the sheet. The listener on the next
        // line destroys it when the sheet's root is destroyed.
        var scene = Templates.Get<CameraScene>("CameraScene").Instantiate(null, active: true);
        sheet.Root.GameObject.AddComponent<DestroyListener>().Destroyed.AddListener(scene.GameObject.Destroy);
        scene.Follow(Templates.Get<AnchorUI>("CameraMark").Instantiate(sheet.Root));
        sheet.Card("Try it", 32, 1720, 1088, 280);
        sheet.Line("Pan: one finger, or the left button", "text", 64, 1830);
        sheet.Line("Turn: two fingers, or the right button", "text", 64, 1885);
        sheet.Line("Zoom: pinch, or the wheel", "text", 64, 1940);
    }
}

/// <summary>Buildings that stand about on a meadow, and always face the camera.</summary>
internal sealed partial class CameraScene : Component
{
    [Authored] private Camera _camera;
    [Authored] private RectTransform _buildings;
    [Authored] private RectTransform _marked;

    private AnchorUI? _mark;

    public void Follow(AnchorUI mark)
    {
        ApplicationFacade.GetManager<CanvasManager>().SetOverrideCamera(_camera);
        _mark = mark;
        _mark.Initialize(_marked, null);
    }

    protected override void OnCreated() => _camera.Transform.LocalEulerAngles = new Vector3(45, 0, 0);

    /// <summary>
    /// Runs late in the frame, so that it can use where the camera stands by then. The buildings
    /// take over the camera's rotation itself, which keeps them parallel to the picture even at its
    /// edges.
    /// </summary>
    protected override void OnLateFrame()
    {
        foreach (var building in _buildings.Children)
        {
            building.Rotation = _camera.Transform.Rotation;
        }

        // The mark is null until Follow has been called, and is skipped until then.
        _mark?.UpdatePosition(_camera.WorldToViewport(_marked.Position).AsVector2());
        _mark?.UpdateSize(_marked);
    }
}
