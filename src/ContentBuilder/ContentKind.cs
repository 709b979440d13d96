using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>
/// One kind of content. Everything below its folder in content/ becomes pieces, which content/bundles.xml packs.
/// A new kind is one class, listed in <see cref="ContentBuild.Kinds"/>.
/// </summary>
public abstract class ContentKind
{
    /// <summary>Its folder below content/, with which the names of its pieces begin.</summary>
    public abstract string Folder { get; }

    /// <summary>Puts what the files hold into the bundle. A mistake in a file is a <see cref="ContentException"/>.</summary>
    public abstract void Build(IReadOnlyList<SourceFile> files, BundleWriter bundle, ConversionCache cache);
}
