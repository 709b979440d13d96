namespace OmbrelNet.Framework;

public enum RequestErrorReason : ushort
{
    Unknown = 0,
    BadSendState = 1,
    Disabled = 2,
    Internal = 3,
    Token = 4,
    Http = 5,
    Parse = 6,
    Timeout = 7,
    TimeToLive = 8,
    Canceled = 9,
    ResponseValidation = 10,
    RampDown = 11,
    AccountBump = 12,
    SessionNotFound = 13,
    RequestValidation = 14,
}

/// <summary>Says as which reason an exception is reported to who has sent the request.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RequestErrorAttribute(RequestErrorReason reason) : Attribute
{
    public RequestErrorReason Reason { get; } = reason;
}
