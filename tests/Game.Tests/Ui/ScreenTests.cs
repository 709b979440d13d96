/*
 * Tests how the screen is laid out and seen: safe areas, the camera in charge, the still behind
 * popups, anchors and layout helpers. Some tests build a CanvasManager of their own and have to
 * drive it by hand, calling Update or UpdateAnchors where a change should take effect. Others use
 * the managers and the stage that TestNavigation has set up for each test.
 */
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class ScreenTests : IDisposable
{
    private readonly TestNavigation _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// With the inset the upper anchor of the screen canvas comes down to 1 - 104/2400, about
    /// 0.957, while the canvas in the world keeps its 0.5. FixViewportValue maps the lowered corner
    /// back to 1.
    /// </summary>
    [Fact]
    public void Content_keeps_clear_of_a_notch_unless_it_stands_in_a_scene()
    {
        var display = new Display { Top = 80 };
        var manager = new CanvasManager(display);
        var (screen, world) = (Register(manager, inWorld: false), Register(manager, inWorld: true));
        Assert.Equal((Vector2.Zero, new Vector2(1, 1 - (104 / 2400f))), (screen.AnchorMin, screen.AnchorMax));
        Assert.Equal(new Vector2(0.5f), world.AnchorMax);
        Assert.Equal((Vector2.One, 0.9375f), (manager.FixViewportValue(screen.AnchorMax), manager.GetRatio()));

        display.Top = 0;
        // The manager does not watch the display, so a changed inset is taken over by this call.
        manager.UpdateAnchors();
        manager.SetCamera(NewCamera());
        Assert.Equal(Vector2.One, screen.AnchorMax);
    }

    [Fact]
    public void The_camera_of_the_newest_scene_is_in_charge_until_it_is_given_back_or_gone()
    {
        var manager = new CanvasManager();
        var (own, first, second) = (NewCamera(), NewCamera(), NewCamera());
        manager.SetCamera(own);
        manager.SetOverrideCamera(first);
        manager.SetOverrideCamera(second);
        // Gives back the older camera, which is not in charge. The newer one must stay, and the
        // manager's own camera must stay switched off.
        manager.UnsetOverrideCamera(first);
        Assert.Equal((second, false), (manager.CurrentCamera, own.Enabled));

        second.GameObject.Destroy();
        // The destroyed camera was never given back; Update has to notice that and return to the
        // manager's own camera.
        manager.Update();
        Assert.Equal((own, true), (manager.CurrentCamera, own.Enabled));
    }

    /// <summary>
    /// The three cases are: taken at once, taken within the next two frames, and called off before
    /// it is taken. The waiting flag must be down at the end in all of them.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void The_still_behind_popups_is_taken_at_once_or_a_frame_later_or_called_off(bool waits, bool isCalledOff)
    {
        var blur = _game.Model.PopupBlur!;
        blur.WaitFrameForRender = waits;
        blur.Show(this);
        Assert.Equal(!waits, blur.GetComponent<Backdrop>()!.Enabled);

        // Clears the flag only in the case that is called off; in the others it keeps its value.
        blur.WaitFrameForRender &= !isCalledOff;
        _game.Stage.Run(2);
        Assert.Equal((!isCalledOff, false), (blur.GetComponent<Backdrop>()!.Enabled, blur.WaitFrameForRender));
    }

    /// <summary>
    /// An object of 1 by 2 units at depth 5 is seen as 205 by 410, so the proportion is kept. Moved
    /// 9 units aside at the same depth, it gives an anchor without size.
    /// </summary>
    [Fact]
    public void An_anchor_is_as_large_as_its_object_is_seen()
    {
        ApplicationFacade.GetManager<CanvasManager>().SetCamera(NewCamera());
        var node = new GameObject().Transform;
        node.SizeDelta = new Vector2(1, 2);
        var anchor = _game.Stage.Open("<template name='T'><component type='AnchorUI'/></template>").GetComponent<AnchorUI>()!;
        anchor.Initialize(node, null);

        node.Position = new Vector3(1, 0, 5);
        anchor.UpdateSize(node);
        Assert.Equal(new Vector2(205, 410), Vector2.Round(anchor.Transform.Size));

        node.Position = new Vector3(9, 0, 5);
        anchor.UpdateSize(node);
        Assert.Equal(Vector2.Zero, anchor.Transform.Size);
    }

    /// <summary>
    /// The page takes its width from the screen and keeps its height of 300, as only the width is
    /// to be affected. The scroll content grows to the height of the five lines.
    /// </summary>
    [Fact]
    public void Layout_helpers_take_the_size_of_the_screen_and_of_a_text_that_grows()
    {
        _game.Stage.Open("""
            <template name="T">
              <row><object id="page" size="10 300"><component type="UIScreenSize" _affectWidth="true"/></object></row>
              <scroll id="window" size="400 100"><object id="it" anchor="top" size="400 10">
                <component type="ContentHeightSetter" _preferedSize="#text" _thisRect="#it" _scroll="#window"/><label id="text" anchor="top"/>
              </object></scroll>
            </template>
            """);
        Assert.Equal(new Vector2(1152, 300), _game.Stage.Find<RectTransform>("page").Size);

        var (text, window) = (_game.Stage.Find<Label>("text"), _game.Stage.Find<ScrollView>("window"));
        text.Text = "1\n2\n3\n4\n5";
        _game.Stage.Find<ContentHeightSetter>("it").UpdateHeight();
        Assert.Equal(text.PreferredHeight, window.Content.Size.Y);
        Assert.Equal(0, window.VerticalNormalizedPosition, 0.001f);
    }

    private static Camera NewCamera() => new GameObject().AddComponent<Camera>();

    /// <summary>
    /// Builds a canvas with a content root and hands it to the manager. The kind of canvas is set
    /// before registering, since it decides whether the root makes room for the notch.
    /// </summary>
    private static RectTransform Register(CanvasManager manager, bool inWorld)
    {
        var canvas = new GameObject { Active = false };
        canvas.AddComponent<Canvas>().InWorld = inWorld;
        var managed = canvas.AddComponent<ManagedCanvas>();
        managed.IPhoneXRoot = new GameObject("root", canvas.Transform).Transform;
        manager.RegisterCanvas(managed);
        return managed.IPhoneXRoot;
    }

    private sealed class Display : ILayoutHelperImpl
    {
        /// <summary>
        /// Can be changed during a test, unlike the other insets, which stay at 0.
        /// </summary>
        public int Top { get; set; }

        public int GetSafeInsetTop() => Top;

        public int GetSafeInsetBottom() => 0;

        public int GetSafeInsetLeft() => 0;

        public int GetSafeInsetRight() => 0;

        public bool HasLayoutSupport() => true;

        public bool DoesSupportDisplayCutout() => true;

        public bool DoesSupportInsetDownsampling() => true;

        public List<Rect> GetCutoutBoundingRects() => [];

        public Vector2 GetRealResolution() => new(1080, 2400);
    }
}
