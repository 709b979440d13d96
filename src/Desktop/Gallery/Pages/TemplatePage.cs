using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A page that is written as a template.</summary>
internal sealed class TemplatePage(string template, string title) : GalleryPage
{
    public override string Name => title.ToLowerInvariant();

    public override string Title => title;

    public override void Build(Sheet sheet) => Templates.Get(template).Instantiate(sheet.Root);
}
