/*
 * Hands one colour to each picture of an authored list; with an empty list nothing happens.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Pictures that are coloured together.</summary>
public sealed partial class ImagesContainer : Component
{
    [Authored] private List<Picture> _images = [];

    public void SetColor(Color color)
    {
        foreach (var image in _images)
        {
            image.Color = color;
        }
    }
}
