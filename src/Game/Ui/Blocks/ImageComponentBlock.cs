using Kelvar.Engine;

namespace Kelvar;

/// <summary>A picture whose drawing, colour and material can be changed, and others that change along.</summary>
public partial class ImageComponentBlock : ComponentBlockBase
{
    [Authored] private Picture _image;

    /// <summary>Take the same colour and material.</summary>
    [Authored] private Picture[] _linkedImages = [];

    /// <summary>Gives the picture the size of each new drawing.</summary>
    [Authored] private bool _nativeSizeOnSet;

    /// <summary>Keeps the drawing at a reset.</summary>
    [Authored] private bool _keepImage;

    /// <summary>Changes the material of the main picture only.</summary>
    [Authored] private bool _keepLinkedMaterials;

    private (Color Color, Material? Material)? _initial;

    public void ShowWithColor(Color color)
    {
        SetColor(color);
        Show();
    }

    public virtual void SetColor(Color color)
    {
        _image.Color = color;
        foreach (var image in _linkedImages)
        {
            image.Color = color;
        }
    }

    public void ShowWithImage(Sprite? sprite, Color? color)
    {
        Show();
        _image.Art = sprite;
        if (color != null)
        {
            SetColor(color.Value);
        }

        if (_nativeSizeOnSet)
        {
            _image.SetNativeSize();
        }
    }

    public void ShowWithMaterial(Material? material)
    {
        _image.Material = material;
        Show();
    }

    public void ShowImage() => Show();

    public void SetMaterial(Material? material)
    {
        _image.Material = material;
        if (!_keepLinkedMaterials)
        {
            foreach (var image in _linkedImages)
            {
                image.Material = material;
            }
        }
    }

    public override void ResetState()
    {
        _initial ??= (_image.Color, _image.Material);
        if (!_keepImage)
        {
            _image.Art = null;
        }

        SetColor(_initial.Value.Color);
        SetMaterial(_initial.Value.Material);
    }
}
