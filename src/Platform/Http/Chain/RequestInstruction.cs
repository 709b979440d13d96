using System.Collections.ObjectModel;

namespace OmbrelNet.Framework;

/// <summary>What travels down the chain for one send. An element that wants it otherwise passes on a copy.</summary>
public sealed record RequestInstruction(int SequenceId, IHttpRequest Request, Type ResponseType)
{
    public TimeSpan? Timeout { get; init; }

    public RateLimitCallback? RateLimitCallback { get; init; }

    public RequestFlags AdditionalFlags { get; init; }

    /// <summary>Headers that the chain adds; they replace those of the request.</summary>
    public IReadOnlyDictionary<string, string> AdditionalHeaders { get; init; } = ReadOnlyDictionary<string, string>.Empty;

    public LimiterKey Key => new(Request.Command, Request.Method);

    /// <summary>The record that the request carries.</summary>
    public object? Body => ((IHttpWithBody)Request).Body;

    public override string ToString() => $"{Request.Method.ToWireName()} {Request.Command} ({SequenceId})";
}

public static class RequestInstructionExtensions
{
    public static RequestFlags GetAllFlags(this RequestInstruction instruction) => instruction.Request.Flags | instruction.AdditionalFlags;

    public static Dictionary<string, string> GetAllHeaders(this RequestInstruction instruction) =>
        Merge(instruction.Request.Headers, instruction.AdditionalHeaders);

    public static RequestInstruction CloneWithHeader(this RequestInstruction instruction, string name, string value)
    {
        ArgumentNullException.ThrowIfNull(name);
        ArgumentNullException.ThrowIfNull(value);
        return instruction.CloneWithHeaders([new(name, value)]);
    }

    public static RequestInstruction CloneWithHeaders(this RequestInstruction instruction, IEnumerable<KeyValuePair<string, string>> headers)
    {
        ArgumentNullException.ThrowIfNull(headers);
        return instruction with { AdditionalHeaders = Merge(instruction.AdditionalHeaders, headers) };
    }

    private static Dictionary<string, string> Merge(IReadOnlyDictionary<string, string> old, IEnumerable<KeyValuePair<string, string>> newer)
    {
        var headers = new Dictionary<string, string>(old);
        foreach (var (name, value) in newer)
        {
            headers[name] = value;
        }

        return headers;
    }
}
