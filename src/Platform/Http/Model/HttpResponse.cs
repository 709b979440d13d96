using System.Collections.ObjectModel;

namespace OmbrelNet.Framework;

/// <summary>Anything that the dispatcher gives back.</summary>
public interface IResponse;

/// <summary>An answer that came as HTTP.</summary>
public interface IHttpResponse : IResponse
{
    IReadOnlyDictionary<string, string> Headers { get; set; }
}

/// <summary>An answer whose content has been read.</summary>
public class HttpResponse<TBody> : IHttpResponse, IHttpWithBody
{
    public IReadOnlyDictionary<string, string> Headers { get; set; } = ReadOnlyDictionary<string, string>.Empty;

    public TBody? Body { get; set; }

    Type IHttpWithBody.Type => typeof(TBody);

    object? IHttpWithBody.Body
    {
        get => Body;
        set => Body = value == null ? default : (TBody)value;
    }
}
