using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Knows what to tell the player about each error.</summary>
public sealed partial class ErrorModel : IModel
{
    private const string _networkErrorTitle = "global_error_network_title";
    private const string _purchasingTitle = "global_error_iap_title";
    private const string _genericTitle = "global_error_generic_title";
    private const string _arenaTitle = "global_arena_title";
    private const string _errorDisconnected = "global_error_disconnected_title";
    private const string _errorReconnect = "global_error_reconnect";
    private const string _errorRetry = "global_error_retry";
    private const string _errorAcknowledge = "global_error_acknowledge";

    private readonly ErrorData _defaultServerError = new(_genericTitle, "global_error_unknown", _errorAcknowledge);
    private readonly Dictionary<ErrorType, ErrorData> _errors = [];

    public ErrorModel()
    {
        AddNetworkErrors();
        AddFeatureErrors();
        AddShopErrors();
        AddGuildErrors();
        AddArenaErrors();
    }

    /// <summary>The texts for an error; those of an unknown error when it has none of its own.</summary>
    public ErrorData GetErrorDataForError(ErrorType errorType) => _errors.GetValueOrDefault(errorType, _defaultServerError);

    /// <summary>Whether the game server refused the request, so that repeating it would not help.</summary>
    public static bool IsServerError(ErrorType errorType) => errorType > ErrorType.MailNoRewards;

    public void Clear()
    {
    }

    private void Add(string title, string message, params ErrorType[] errorTypes) =>
        Add(new ErrorData(title, message, _errorAcknowledge), errorTypes);

    private void Add(ErrorData errorData, params ErrorType[] errorTypes)
    {
        foreach (var errorType in errorTypes)
        {
            _errors.Add(errorType, errorData);
        }
    }
}
