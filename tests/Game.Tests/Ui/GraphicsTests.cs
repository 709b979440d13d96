/*
 * Checks the drawing of meshes, tight images and moving materials, partly by the numbers and
 * partly by the pixels of a rendered picture. The rendering tests open a small template on the
 * stage, change a component, and take a picture; Middle reads the pixel at the centre of the
 * screen, where the template's object lies. The mesh fitting test needs no template and looks at
 * the vertices from UIMesh.ToVertexList.
 */
using System.Numerics;
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Game.Tests.Ui;

public sealed class GraphicsTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>A flat mesh, 2 wide and 1 high, whose middle is at 1, 0.</summary>
    [Theory]
    [InlineData(100, true, 0, 50, 25)]
    [InlineData(300, true, 0, 100, 50)]
    [InlineData(300, false, 0, 150, 50)]
    [InlineData(300, true, 90, 25, 50)]
    public void A_mesh_is_fitted_into_its_rectangle(float width, bool keepsShape, float turn, float right, float top)
    {
        var mesh = new Mesh { Positions = [new(0, -0.5f, 0), new(2, -0.5f, 0), new(2, 0.5f, 0), new(0, 0.5f, 0)] };
        var options = new UIMesh.MeshOptions { PivotMode = UIMesh.Pivot.Center, PreserveAspect = keepsShape, Rotation = new(0, 0, turn) };
        var corners = UIMesh.ToVertexList(mesh, Color.White, options, new(), new Vector2(width, 100)).Select(corner => corner.Position).ToList();
        // Keeping the shape takes the smaller scale: at width 100 that is 100 / 2 = 50, so the
        // mesh becomes 100 by 50 and reaches 50 and 25 from the centre. Turned by 90 degrees it is
        // 1 wide and 2 high, and the height of 100 again limits the scale to 50.
        Assert.Equal((right, top), (MathF.Round(corners.Max(corner => corner.X)), MathF.Round(corners.Max(corner => corner.Y))));
        Assert.Equal((-right, -top), (MathF.Round(corners.Min(corner => corner.X)), MathF.Round(corners.Min(corner => corner.Y))));
        // The mesh has no depth, so a scale worked out by dividing by its depth would give
        // infinity or NaN here.
        Assert.All(corners, corner => Assert.True(float.IsFinite(corner.Z)));
    }

    [Fact]
    public void The_nearest_face_of_a_mesh_is_seen_and_a_new_colour_in_the_next_frame()
    {
        _stage.Open("<template name='T'><object id='it' size='400 400'><component type='UIMesh'/></object></template>");
        var shown = _stage.Find<UIMesh>("it");
        Color red = new(1, 0, 0), blue = new(0, 0, 1);
        // The red face at z = -1 is the nearer one but comes first in the triangle list. Painted
        // in list order, the blue face would cover it.
        shown.Mesh = new Mesh
        {
            Positions = [new(-1, -1, -1), new(1, -1, -1), new(0, 1, -1), new(-1, -1, 1), new(1, -1, 1), new(0, 1, 1)],
            Colors = [red, red, red, blue, blue, blue],
            Triangles = [0, 1, 2, 3, 4, 5],
        };
        Assert.Equal(SKColors.White, Middle());
        shown.Color = blue;
        Assert.Equal(SKColors.Blue, Middle());
        shown.Options.UseVertexColors = true;
        shown.RebuildMesh();
        // Red although Color is still blue: the vertex colours take the place of Color and are not
        // multiplied with it, which would give black.
        Assert.Equal(SKColors.Red, Middle());
    }

    [Fact]
    public void A_tight_image_looks_like_the_picture_and_covers_less()
    {
        _stage.Open("""
            <template name="T"><picture art="icons/star" at="-256 0" size="256 256"/><object at="256 0" size="256 256"><component type="UITightImage" art="icons/star"/></object></template>
            """);
        using var picture = _stage.TakePicture();
        // The two images lie 512 units apart, which is 256 pixels in the picture. The block of 128
        // by 128 pixels covers the left one, and each pixel is compared with its counterpart on
        // the right.
        var different = Enumerable.Range(0, 128 * 128).Select(i => (X: 96 + (i % 128), Y: 448 + (i / 128)))
            .Count(at => Math.Abs(picture.GetPixel(at.X, at.Y).Red - picture.GetPixel(at.X + 256, at.Y).Red) > 100);
        // Up to 50 of the 16384 pixels may differ clearly, which leaves room for the edges of the
        // outline.
        Assert.InRange(different, 0, 50);
        // The corner at 1, 1 is missing from the outline, so the shape is smaller than the full
        // rectangle.
        Assert.DoesNotContain(Vector2.One, SpriteShapes.OutlineOf(Sprites.Get("icons/star")));
    }

    [Fact]
    public void A_sweep_moves_on_a_copy_of_the_material_and_stays_on_the_picture()
    {
        _stage.Open("""
            <template name="T"><object id="it" size="400 400">
              <component type="SpriteSpaceUvImage" art="icons/kind_green" material="Sweep"/>
              <component type="ScrollMultiMaterialTexture" materialOwner="#it">
                <_textureSlots><item _textureSlotName="_SecondTex" _scrollX="true"/><item _textureSlotName="_Unknown" _scrollY="true"/></_textureSlots>
              </component>
            </object></template>
            """);
        var (image, shared) = (_stage.Find<Picture>("it"), Materials.Find("Sweep")!);
        var lit = Middle();
        using (var picture = _stage.TakePicture())
        {
            // This pixel lies inside the lower edge of the rectangle but outside the drawn art, so
            // it must stay black under the sweep.
            Assert.Equal(SKColors.Black, picture.GetPixel(288, 610));
        }

        _stage.Run(90, 0.1f);
        Assert.Equal(0.5f, image.Material!.GetTextureOffset("_SecondTex").X, 0.02f);
        Assert.True(Middle().Red < lit.Red - 40);
        // The offset moved on a copy, so the shared material still has zero. The slot with an
        // unknown name is passed over and not added to the copy.
        Assert.Equal((Vector2.Zero, false), (shared.GetTextureOffset("_SecondTex"), image.Material.Has("_Unknown")));

        // Switching the component off must give the picture its shared material back, the same
        // object and not an equal one.
        _stage.Find<ScrollMultiMaterialTexture>("it").Enabled = false;
        Assert.Same(shared, image.Material);
    }

    private SKColor Middle()
    {
        using var picture = _stage.TakePicture();
        return picture.GetPixel(288, 512);
    }
}
