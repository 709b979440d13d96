using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Moves the drawings of a picture's material on and on, in a copy that only this picture has.</summary>
public sealed partial class ScrollMultiMaterialTexture : Component
{
    [Authored] private List<TextureScrollInfo> _textureSlots = [];

    private Material? _original;
    private Material? _copy;

    [Authored]
    public Picture MaterialOwner { get; set; }

    protected override void OnEnabled()
    {
        _original = MaterialOwner.Material;
        MaterialOwner.Material = _copy = _original?.Copy();
    }

    protected override void OnDisabled() => (MaterialOwner.Material, _copy) = (_original, null);

    protected override void OnFrame()
    {
        foreach (var slot in _textureSlots)
        {
            slot.Move(_copy);
        }
    }
}

/// <summary>How one drawing of a material moves, in its own widths and heights a second.</summary>
public sealed partial class TextureScrollInfo
{
    /// <summary>Offsets begin anew here, before they grow too large to be exact.</summary>
    private const float Round = 4;

    [Authored] private string _textureSlotName = "";
    [Authored] private bool _scrollX;
    [Authored] private float _scrollSpeedX = 0.5f;
    [Authored] private bool _scrollY;
    [Authored] private float _scrollSpeedY = 0.5f;

    internal void Move(Material? material)
    {
        if (material != null && material.Has(_textureSlotName))
        {
            var offset = material.GetTextureOffset(_textureSlotName);
            material.SetTextureOffset(_textureSlotName, new Vector2(_scrollX ? Way(_scrollSpeedX) : offset.X, _scrollY ? Way(_scrollSpeedY) : offset.Y));
        }
    }

    private static float Way(float speed) => (float)(FrameTime.GameTime * speed % Round);
}
