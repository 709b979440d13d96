using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>One page of the gallery. A new page is one class, listed in <see cref="GalleryPages"/>.</summary>
internal abstract class GalleryPage
{
    /// <summary>Its name on the command line and of its picture.</summary>
    public abstract string Name { get; }

    /// <summary>What is to be seen, as the page's heading.</summary>
    public abstract string Title { get; }

    /// <summary>Whether the title stands over the page.</summary>
    public virtual bool HasHeading => true;

    /// <summary>Whether it lies on paper, which hides whatever a camera sees.</summary>
    public virtual bool HasPaper => true;

    /// <summary>Seconds after which the page shows its best side; a picture is taken then.</summary>
    public virtual float PictureAfter => 0.3f;

    /// <summary>What other threads still do for the page; a picture waits for it.</summary>
    public virtual Task Loading => Task.CompletedTask;

    /// <summary>Fills the page. The sheet covers the stage below the heading.</summary>
    public abstract void Build(Sheet sheet);
}
