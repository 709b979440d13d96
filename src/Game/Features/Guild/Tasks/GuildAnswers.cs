using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace Social;

/// <summary>Reads how a request about guilds has gone.</summary>
internal static class GuildAnswers
{
    /// <summary>0 for success, the server's reason for a refusal, and none where there was no answer, which must never pass for success.</summary>
    public static TCode? Outcome<TCode>(this Request request, TCode? reason) where TCode : struct, Enum =>
        request.Continue ? reason ?? default(TCode) : default(TCode).Equals(reason) ? null : reason;

    /// <summary>None for success. A request that was called off has no error of its own.</summary>
    public static Exception? Failure(this Request request) => request.Continue ? null : request.Error ?? new OperationCanceledException();

    /// <summary>Whether nobody knows what has become of it. A server that says it has failed has done nothing, and wants to be left alone for a while.</summary>
    public static bool IsLost(this Request request) => request.Failure()?.IsRefusal() == false && request.RequestError?.HttpError?.Reason != HttpErrorReason.ServerError;

    /// <summary>Whether the server has answered, and said no, or no guild can have the name that was asked for.</summary>
    public static bool IsRefusal(this Exception error) => error is HttpResponseException or GuildAliasValidatorException || error.InnerException?.IsRefusal() == true;
}
