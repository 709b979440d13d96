using OmbrelNet.Authentication;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;
using ChangeState = OmbrelNet.WebServices.GetGamerIdChangeStateResponse.State;

namespace Social.GamerId;

/// <param name="NewlyValidatedGamerId">Whether a name that was waiting has just been approved.</param>
public sealed record GamerIdUpdateEventArgs(GamerInfo Info, bool NewlyValidatedGamerId);

/// <summary>The player's own name, which is kept on the disk until the server has told it again, and the names of others.</summary>
public sealed class GamerIdModel : IDisposable
{
    public const int MinAliasLength = GamerIdValidators.ShortestAlias;
    public const int MaxAliasLength = GamerIdValidators.LongestAlias;
    public const int TagLength = 4;

    private const string GamerInfoCacheKey = "GamerInfo";

    private Preferences? _userIdCache;

    public GamerIdModel() => InitCache();

    public event EventHandler<GamerIdUpdateEventArgs>? GamerIdUpdated;

    /// <summary>That of a player without a name until the account is known.</summary>
    public GamerInfo GamerInfo { get; private set; } = new();

    /// <summary>Whether the server has ever told this device what the player is called, or that he has no name.</summary>
    public bool IsInfoKnown { get; private set; }

    /// <summary>Whether the player may go by another name than this one: the answer to his last change was lost, and the server hasn't told it since.</summary>
    public bool IsChangeInDoubt { get; set; }

    /// <summary>The picture that the player has chosen, until the server has heard of it: what it tells meanwhile is older.</summary>
    public long? UnheardIconId { get; set; }

    public GamerIdCache Cache { get; } = new();

    /// <summary>The accounts whose names features wish for; see <see cref="GamerIdManager.RequestGamerIds"/>.</summary>
    public HashSet<long> GamerIdToGet { get; } = [];

    public static GamerIdValidationResult ValidateAlias(string alias) =>
        !alias.All(char.IsAsciiLetterOrDigit) ? GamerIdValidationResult.InvalidCharacters
        : alias.Length < MinAliasLength ? GamerIdValidationResult.TooShort
        : alias.Length > MaxAliasLength ? GamerIdValidationResult.TooLong
        : GamerIdValidationResult.Valid;

    /// <summary>What is wrong with the digits behind a name; none when nothing is.</summary>
    public static InvalidTagException? ValidateTag(string tag) =>
        !tag.All(char.IsAsciiDigit) ? new TagInvalidCharsException("A tag has only digits.")
        : tag.Length < TagLength ? new TagTooSmallException($"A tag has no fewer than {TagLength} digits.")
        : tag.Length > TagLength ? new TagTooLongException($"A tag has no more than {TagLength} digits.")
        : null;

    /// <summary>None for a name, a '#' and four digits.</summary>
    public static Exception? ValidateGamerId(string gamerId) =>
        gamerId.Split(PublicGamerInfo.TagSeparator) is [var alias, var tag] && ValidateAlias(alias) == GamerIdValidationResult.Valid && ValidateTag(tag) == null
            ? null
            : new FormatException("Wrong format.");

    /// <summary>A name to suggest; empty when the player is known under none.</summary>
    public static string Autofill() =>
        SocialManager.Services.GetLoginCredentials<Google>() == CredentialState.Connected ? SocialManager.Services.GetGoogleDisplayName() : "";

    /// <summary>Loads what was last known of the account that is logged in.</summary>
    public void InitCache()
    {
        if (SocialManager.Services.GetAccountId() is not (not 0 and var accountId))
        {
            return;
        }

        _userIdCache = new Preferences(SocialManager.Services.GetDirectoryManager(), $"Social/{accountId}/GamerIdCache.json", encrypt: false);
        IsInfoKnown = _userIdCache.TryGet<SavedInfo>(GamerInfoCacheKey, out var saved);
        GamerInfo = saved?.ToInfo() ?? new GamerInfo();
        PlayerInfo.GetPlayer(accountId).SetGamerInfo(GamerInfo);
    }

    public void SetInfo(GetGamerIdResponse response)
    {
        IsChangeInDoubt &= response.LatestAliasChangeStatus == GamerIdState.PendingValidation;
        var isNewlyValidated = GamerInfo.State == GamerIdState.PendingValidation && response.LatestAliasChangeStatus == GamerIdState.Validated;
        (GamerInfo.State, GamerInfo.RemainingAttempts) = (response.LatestAliasChangeStatus, response.NbUpdateRemaining);
        GamerInfo.UpdateInfo(response.ValidatedGamerId, UnheardIconId ?? response.AccountGamerIdIconId);
        if (GamerInfo.State != GamerIdState.PendingValidation)
        {
            CancelPending();
        }

        SaveAndTell(isNewlyValidated);
    }

    public void SetInfo(GetGamerIdChangeStateResponse response)
    {
        switch (response.CurrentAccountGamerIdChangeState)
        {
            case ChangeState.Refused:
                SetGamerIdRefused();
                break;
            case ChangeState.Validated when GamerInfo.State != GamerIdState.Validated:
                GamerInfo.State = GamerIdState.Validated;
                GamerInfo.RemainingAttempts--;
                (GamerInfo.StoredGamerId, GamerInfo.PendingGamerId) = (GamerInfo.GamerId, null);
                SaveAndTell(isNewlyValidated: true);
                break;
            case ChangeState.NotFound or ChangeState.PendingValidation:
                SetPendingGamerId(GamerInfo.PendingGamerId);
                break;
        }
    }

    public void SetInfo(ChangeGamerIdBody body)
    {
        (GamerInfo.PendingGamerId, GamerInfo.IconId) = (body.Alias, body.AccountGamerIdIconId ?? GamerInfo.IconId);
        SaveAndTell();
    }

    public void SetInfo(ChangeGamerIdIconIdBody body)
    {
        UnheardIconId = GamerInfo.IconId = body.AccountGamerIdIconId;
        SaveAndTell();
    }

    public void SetPendingGamerId(string? gamerId)
    {
        (GamerInfo.PendingGamerId, GamerInfo.State) = (gamerId, GamerIdState.PendingValidation);
        SaveAndTell();
    }

    /// <summary>The player goes by the earlier name again.</summary>
    public void SetGamerIdRefused()
    {
        (GamerInfo.PendingGamerId, GamerInfo.State) = (null, GamerIdState.Refused);
        SaveAndTell();
    }

    /// <summary>The server won't tell the name just now. Who has none can't choose one until it does.</summary>
    public void SetFallback()
    {
        if (GamerInfo.GamerId.Length == 0)
        {
            GamerInfo.State = GamerIdState.NotFound;
            GamerInfo.RemainingAttempts = 0;
            GamerInfo.IconId = PublicGamerInfo.DefaultIconId;
        }

        GamerIdUpdated?.Invoke(this, new(GamerInfo, false));
    }

    public void CancelPending() => GamerInfo.PendingGamerId = null;

    public void SetPaidRename(bool paid)
    {
        GamerInfo.PaidRename = paid;
        RefreshCache();
    }

    public void RefreshCache()
    {
        IsInfoKnown = true;
        _userIdCache?.SetStructure(GamerInfoCacheKey, SavedInfo.Of(GamerInfo));
        _userIdCache?.SaveToDisk();
    }

    public void Dispose() => (_userIdCache, GamerIdUpdated) = (null, null);

    private void SaveAndTell(bool isNewlyValidated = false)
    {
        RefreshCache();
        GamerIdUpdated?.Invoke(this, new(GamerInfo, isNewlyValidated));
    }

    private sealed record SavedInfo(string? GamerId, string? PendingGamerId, GamerIdState State, short RemainingAttempts, long IconId, bool PaidRename)
    {
        public static SavedInfo Of(GamerInfo info) =>
            new(info.StoredGamerId, info.PendingGamerId, info.State, info.RemainingAttempts, info.IconId, info.PaidRename);

        public GamerInfo ToInfo() => new()
        {
            StoredGamerId = GamerId ?? "",
            PendingGamerId = PendingGamerId,
            State = State,
            RemainingAttempts = RemainingAttempts,
            IconId = IconId,
            PaidRename = PaidRename,
        };
    }
}
