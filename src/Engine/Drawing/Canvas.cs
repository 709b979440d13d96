namespace Kelvar.Engine;

/// <summary>
/// Everything below it is interface and is drawn together. At the root of a scene it covers the stage and its units are stage units;
/// inside another canvas it lifts its part of the tree to a layer and order of its own.
/// </summary>
[Element("canvas")]
public sealed partial class Canvas : Component
{
    [Authored]
    public SortingLayer SortingLayer { get; set; }

    /// <summary>Place among the canvases of the same layer; higher is nearer.</summary>
    [Authored]
    public int SortingOrder { get; set; }

    /// <summary>Stands in a scene instead of on the stage: cameras see it as one flat thing at its place.</summary>
    [Authored]
    public bool InWorld { get; set; }

    protected override void OnCreated()
    {
        if (!InWorld && GetOuter() is null)
        {
            CoverStage();
        }
    }

    private Canvas? GetOuter() => Transform.Parent?.GameObject.GetComponentInParent<Canvas>();

    private void CoverStage()
    {
        Transform.PinTo(new(0.5f));
        Transform.SizeDelta = StageSpace.Size;
        Transform.Position = default;
        Transform.LocalScale = Flat.Divide(new(1 / StageSpace.UnitsPerWorldUnit), Transform.Parent?.WorldScale ?? new(1));
    }
}
