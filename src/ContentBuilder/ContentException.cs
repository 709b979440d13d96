namespace Kelvar.ContentBuilder;

/// <summary>A mistake in a content file, told in the form that build tools turn into a link: "file(line): error CONTENT: what".</summary>
public sealed class ContentException(SourceFile file, string what, int line = 1)
    : Exception($"{file.Path}({line}): error CONTENT: {what}");
