/*
 * Splits an address into its absolute form and its query parameters, all in the constructor, so
 * that an instance never changes later. Missing texts become empty ones, which leaves Url as the
 * only property that can be null.
 */
using Ombrel.Polyfill;

namespace OmbrelNet.Framework;

/// <summary>An address taken apart. What is no address has no parts, and is no error.</summary>
public sealed class DeepLinkInfos
{
    public DeepLinkInfos(string? rawUrl, string? sourceApplication, string? annotation)
    {
        RawUrl = rawUrl ?? "";
        SourceApplication = sourceApplication ?? "";
        Annotation = annotation ?? "";
        // A relative address fails here as well, which leaves Url null and Params empty while
        // RawUrl keeps the text.
        Url = Uri.TryCreate(RawUrl, UriKind.Absolute, out var url) ? url : null;
        var query = UrlUtility.ParseQueryString(Url?.Query ?? "");
        // A null name is dropped, for a dictionary refuses it. Names are then looked up with case:
        // "Id" does not find "id".
        Params = query.AllKeys.OfType<string>().ToDictionary(name => name, name => query[name] ?? "", StringComparer.Ordinal);
    }

    public string RawUrl { get; }

    public Uri? Url { get; }

    public IReadOnlyDictionary<string, string> Params { get; }

    public string SourceApplication { get; }

    public string Annotation { get; }

    public override string ToString()
    {
        // The doubled braces are literal ones: a=1 and b=2 give {a=1},{b=2}.
        var parameters = string.Join(',', Params.Select(pair => $"{{{pair.Key}={pair.Value}}}"));
        return $"url:\"{Url}\", sourceApplication:\"{SourceApplication}\", annotation:\"{Annotation}\", params:[{parameters}]";
    }
}
