using Kelvar.Engine;

namespace Kelvar;

/// <summary>A message whose picture comes from the content server.</summary>
public interface IIllustrated
{
    /// <summary>Empty when it has no picture.</summary>
    string ImagePath { get; }

    /// <summary>None until the picture has arrived.</summary>
    Sprite? DownloadedSprite { get; set; }
}
