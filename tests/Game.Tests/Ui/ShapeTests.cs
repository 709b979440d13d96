/*
 * Checks how shapes are bent, once through the matrix of a picture and once by asking a mask which
 * points lie inside it.
 */
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar.Game.Tests.Ui;

public sealed class ShapeTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>Where the corners of a rectangle of 100 x 50 are seen, from the upper left one clockwise.</summary>
    [Theory]
    [InlineData("type='UIRotate' _rotation='Ninety'", "100,0 100,50 0,50 0,0")]
    [InlineData("type='UIFlip' _flipX='true'", "100,0 0,0 0,50 100,50")]
    [InlineData("type='SkewedImage' _skewAngle='10'", "18,0 100,0 82,50 0,50")]
    [InlineData("type='SkewedImage' _skewAngle='-10'", "0,0 82,0 100,50 18,50")]
    [InlineData("type='SkewedImage' _skewAngle='10' _parallelogram='true'", "18,0 82,0 100,50 0,50")]
    public void Pictures_are_bent_within_their_rectangle(string component, string corners)
    {
        // Without _parallelogram the slanted sides run parallel; with it the upper edge is shorter
        // at both ends, 18 to 82, over a full lower one.
        _stage.Open($"<template name='T'><picture id='it' size='100 50'><component {component}/></picture></template>");
        var matrix = _stage.Find<ShapeModifier>("it").GetMatrix(new SKSize(100, 50));
        SKPoint[] rectangle = [new(0, 0), new(100, 0), new(100, 50), new(0, 50)];
        // Adding 0f turns a negative zero into a plain one, which would otherwise be written as -0
        // and fail the comparison.
        Assert.Equal(corners, string.Join(' ', rectangle.Select(matrix.MapPoint).Select(point => $"{MathF.Round(point.X) + 0f},{MathF.Round(point.Y) + 0f}")));
    }

    [Fact]
    public void A_skewed_mask_cuts_its_corners_off()
    {
        _stage.Open("<template name='T'><object id='it' size='100 50'><component type='SkewedMask' _skewAngle='10' _parallelogram='true'/></object></template>");
        var mask = _stage.Find<SkewedMask>("it");
        // Points count from the middle, so the corners lie at ±50 and ±25 and the probes just
        // within. One corner stays while both its neighbours are cut off.
        Assert.Equal((true, true, false, false), (mask.Contains(new(0, 0)), mask.Contains(new(-48, -24)), mask.Contains(new(48, -24)), mask.Contains(new(-48, 24))));
    }
}
