using System.Collections;
using System.Globalization;
using System.Net;
using System.Reflection;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace OmbrelNet.WebServices;

/// <content>The content of commands that have no body, which travels in their address.</content>
public static partial class RequestHelper
{
    [GeneratedRegex("{.+?}", RegexOptions.Singleline)]
    private static partial Regex PathParameter { get; }

    public static RequestFieldInfo GetRequestFieldInfo(object body, PropertyInfo field) => new(
        field.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? Writing.PropertyNamingPolicy!.ConvertName(field.Name),
        field.GetValue(body),
        field.GetCustomAttribute<JsonIgnoreAttribute>()?.Condition switch
        {
            JsonIgnoreCondition.Always => RequestFieldInfo.Inclusion.Ignorable,
            JsonIgnoreCondition.WhenWritingNull => RequestFieldInfo.Inclusion.Optional,
            JsonIgnoreCondition.Never => RequestFieldInfo.Inclusion.Nullable,
            _ => RequestFieldInfo.Inclusion.Required,
        });

    public static SortedDictionary<string, string> GetParameters(object request)
    {
        ArgumentNullException.ThrowIfNull(request);
        var parameters = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var field in request.GetType().GetProperties().Select(property => GetRequestFieldInfo(request, property)))
        {
            if (field is not ({ NullTreatment: RequestFieldInfo.Inclusion.Ignorable } or { NullTreatment: RequestFieldInfo.Inclusion.Optional, Value: null }))
            {
                parameters[field.Name] = ToQueryText(field.Value);
            }
        }

        return parameters;
    }

    /// <summary>Takes the parameters that the command names in braces out of the map. Each stays one step of the path, whatever it holds.</summary>
    public static string ReplacePathParameters(string command, IDictionary<string, string> parameters) => PathParameter.Replace(command, match =>
    {
        var name = match.Value[1..^1];
        var value = parameters[name];
        parameters.Remove(name);
        return value is "." or ".." ? throw new ArgumentException($"\"{value}\" cannot stand for {name} in an address.") : Uri.EscapeDataString(value);
    });

    public static string AddQueryParameters(string command, IReadOnlyCollection<KeyValuePair<string, string>> parameters) => parameters.Count == 0
        ? command
        : $"{command}?{string.Join('&', parameters.Select(static part => $"{WebUtility.UrlEncode(part.Key)}={WebUtility.UrlEncode(part.Value)}"))}";

    private static string ToQueryText(object? value) => value switch
    {
        null => "null",
        string text => text,
        IEnumerable items => string.Join(',', items.OfType<object>().Select(ToQueryText)),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };
}

/// <summary>One member of a command's content, as it goes into an address.</summary>
public readonly record struct RequestFieldInfo(string Name, object? Value, RequestFieldInfo.Inclusion NullTreatment)
{
    public enum Inclusion
    {
        Required = 0,

        /// <summary>Left out while it has no value; the others then read "null".</summary>
        Optional = 1,
        Nullable = 2,

        /// <summary>Never sent.</summary>
        Ignorable = 3,
    }
}
