using System.Collections.Specialized;
using System.Net;

namespace Ombrel.Polyfill;

public static class UrlUtility
{
    /// <summary>
    /// The names and values of a URL's query, in their order. A part without "=" is a value without a name; a name may
    /// have several values.
    /// </summary>
    public static NameValueCollection ParseQueryString(string query)
    {
        ArgumentNullException.ThrowIfNull(query);
        var values = new NameValueCollection(StringComparer.Ordinal);
        var rest = query.StartsWith('?') ? query[1..] : query;
        while (rest.Length > 0)
        {
            var end = rest.IndexOf('&');
            AddPart(values, end < 0 ? rest : rest[..end]);
            rest = end < 0 ? "" : rest[(end + 1)..];
        }

        return values;
    }

    private static void AddPart(NameValueCollection values, string part)
    {
        var equals = part.IndexOf('=');
        var name = equals < 0 ? null : WebUtility.UrlDecode(part[..equals]);
        values.Add(name, WebUtility.UrlDecode(part[(equals + 1)..]));
    }
}
