/*
 * Runs the guild editor for founding, changing and deleting a guild. OnOpenView fills _info from
 * the model, OnCreateUi ties it to the view, the change handlers write cleaned input into it, and
 * Confirm sends it through CreateGuild or EditGuild. While _info is set, an editor counts as open;
 * answers compare the info they were sent with to it, so that a late one leaves a newer editor
 * alone. After founding or deleting, the editor is closed by OnModelChanged, not by the answer's
 * callback.
 */
using System.Text.RegularExpressions;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using CreateCode = OmbrelNet.WebServices.CreateGuildResponse.FailureReasonCode;
using EditCode = OmbrelNet.WebServices.EditGuildResponse.FailureReasonCode;

namespace Social;

/// <summary>Founds a guild, or changes or closes the one that the player leads. Texts are cleaned while they are typed.</summary>
public sealed partial class EditGuildController : GuildController
{
    /// <summary>
    /// Fixed at opening, so that OnModelChanged can tell when the player's state has moved on from
    /// it.
    /// </summary>
    private bool _createMode;
    private EditGuildInfo? _info;
    private EditGuildBindings? _bindings;

    public EditGuildController(SocialManager socialManager) : base(socialManager)
    {
        Connections.Connect(Views.ShowEditGuildView, OnOpenView);
        Connections.Connect(Views.HideEditGuildView, OnCloseView);
        Connections.Connect(Events.IconSelected, IconSelected);
        Model.OnChanged += OnModelChanged;
    }

    /// <summary>A space at the end is none too many: the next word may follow.</summary>
    [GeneratedRegex("^ +|(?<= ) +")]
    private static partial Regex SurplusSpaces { get; }

    /// <summary>Anywhere, and then the countries by their names.</summary>
    private static List<(string? Code, string Name)> GetLocations() =>
    [
        (null, Localization.Get(GuildLocalizationKey.DefaultLocation)),
        .. GuildLocalizationKey.AvailableCountryCodes
            .Select(static code => ((string?)code, Name: Localization.Get(GuildLocalizationKey.CountryName(code))))
            .OrderBy(static country => SortKey(country.Name), StringComparer.OrdinalIgnoreCase),
    ];

    /// <summary>The program has no tables of cultures, so letters with marks are put in their places by hand.</summary>
    private static string SortKey(string name) => string.Concat(name.Select(static letter => "ÄÖäöüéôãí".IndexOf(letter) is >= 0 and var place ? "AOaoueoai"[place] : letter));

    /// <returns>What may stay of a typed text, and the key of a warning where the player wouldn't expect the loss.</returns>
    private static (string Text, string? Warning) Clean(string before, string typed, Regex forbidden, int longest)
    {
        // Forbidden characters go first, as their loss can bring spaces together. If * is
        // forbidden, "A * B" becomes "A  B" and then "A B".
        var text = SurplusSpaces.Replace(forbidden.Replace(typed, ""), "");
        // The length is judged after cleaning. With a limit of 20, 22 characters of which 2 are
        // forbidden leave 20, which stay, with the warning about the characters. Surplus spaces
        // alone go without a warning.
        return text.Length > longest ? (SocialUtil.FitChange(before, text, longest), GuildLocalizationKey.ErrorTooLong) : (text, forbidden.IsMatch(typed) ? GuildLocalizationKey.ErrorUnsupportedChar : null);
    }

    private void OnOpenView()
    {
        // The editor is already open, and filling _info again would throw away what was typed.
        if (_info != null)
        {
            return;
        }

        _createMode = !Model.IsGuilded;
        _info = Model.GuildInfo is { } guild
            ? new() { IconId = guild.IconId, Alias = guild.HasAlias ? guild.Alias : "", Description = guild.Description ?? "", Location = guild.LocationCode }
            : new() { IconId = Manager.Icon.GetAvailableGuildIcons().FirstOrDefault(), Type = Manager.Navigation.GetDefaultGuildType() };
        // If the view can't be shown, OnCloseView has to clear _info, or the check above would
        // block later openings.
        Manager.Navigation.ShowEditGuildView(OnCreateUi, onFailed: OnCloseView);
    }

    private EditGuildParameters OnCreateUi(EditGuildBindings bindings)
    {
        var (info, locations) = (_info ??= new(), GetLocations());
        // No attempts left outranks a pending name. Either locks the name but leaves the other
        // fields open. Without a guild there is no obstacle.
        var obstacle = Model.GuildInfo?.GuildMasterInfo switch
        {
            { AliasRemainingAttempts: <= 0 } => GuildLocalizationKey.ErrorTooManyChanges,
            { AliasState: AliasPendingStatus.Pending } => GuildLocalizationKey.ErrorPending,
            _ => null,
        };
        _bindings = bindings;
        bindings.EnableAlias(obstacle == null);
        bindings.ShowAliasWarning(obstacle);
        bindings.ShowDescriptionWarning(null);
        bindings.EnableSpinner(false);
        // A new guild needs a name of sufficient length first, while an existing one may be
        // confirmed at once.
        bindings.EnableConfirm(!_createMode || info.Alias.Length >= GuildValidators.ShortestAlias);
        bindings.SetConfirmButtonText(_createMode
            ? Localization.Format(GuildLocalizationKey.CreateConfirmButton, Manager.Purchase.GetCreateGuildCost())
            : Localization.Get(GuildLocalizationKey.SubmitButton));
        Manager.Icon.GetGuildIcon(info.IconId, bindings.SetIcon);
        // A location that isn't listed gives -1, which Max turns into 0, the entry without a code.
        // The same list serves the selection, so its indexes fit the names shown.
        return new(
            info,
            locations.ConvertAll(static location => location.Name),
            DefaultLocation: Math.Max(locations.FindIndex(location => location.Code == info.Location), 0),
            ShowDelete: !_createMode,
            ShowGuildType: _createMode && Manager.Navigation.CanToggleGuildType(),
            OnEditIcon: EditIcon,
            OnConfirm: () => Confirm(info),
            OnDelete: Delete,
            OnNameChanged: text => NameChanged(text, info, bindings),
            OnLocationSelection: index => LocationSelection(locations[index].Code, info, bindings),
            OnDescriptionChanged: text => DescriptionChanged(text, info, bindings),
            OnGuildTypeChanged: type => info.Type = type);
    }

    private void OnCloseView()
    {
        _bindings?.Close();
        (_bindings, _info) = (null, null);
    }

    /// <summary>Founding and closing end here too, as each changes whether the player has a guild.</summary>
    private void OnModelChanged()
    {
        // Founding waits here until the player has a guild. Editing waits until he no longer leads
        // one, be it by deletion or by losing the lead. Other changes of the model leave the
        // editor open.
        if (_info == null || (_createMode ? !Model.IsGuilded : Model.GuildInfo is { IsGuildMaster: true }))
        {
            return;
        }

        // Clears _info, so a further change of the model doesn't lead past the check above.
        OnCloseView();
        Manager.Navigation.HideEditGuildView();
        (Model.IsGuilded ? Views.ShowGuildedView : Views.ShowGuildBrowserView).Invoke();
    }

    private void EditIcon() => Views.ShowSelectIconView.Invoke();

    private void IconSelected(long iconId)
    {
        // Without an open editor there is nothing to put the icon into.
        if (_info != null && _bindings != null)
        {
            _info.IconId = iconId;
            Manager.Icon.GetGuildIcon(iconId, _bindings.SetIcon);
        }
    }

    /// <summary>Setting the field brings the cleaned text here once more, so the warning comes after it.</summary>
    private static void NameChanged(string typed, EditGuildInfo info, EditGuildBindings bindings)
    {
        (info.Alias, var warning) = Clean(info.Alias, typed, GuildValidators.AliasRegex, GuildValidators.LongestAlias);
        // A space at the end doesn't count, since Confirm cuts it off: were the minimum 3, "ab "
        // would be too short.
        var isTooShort = info.Alias.TrimEnd().Length < GuildValidators.ShortestAlias;
        bindings.SetAlias(info.Alias);
        bindings.ShowAliasWarning(warning ?? (isTooShort ? GuildLocalizationKey.ErrorGuildAliasTooSmall : null));
        // A short name doesn't turn the button off; Confirm checks the length again.
        if (!isTooShort)
        {
            bindings.EnableConfirm(true);
        }
    }

    private static void DescriptionChanged(string typed, EditGuildInfo info, EditGuildBindings bindings)
    {
        (info.Description, var warning) = Clean(info.Description, typed, GuildValidators.DescriptionRegex, GuildValidators.LongestDescription);
        bindings.SetDescription(info.Description);
        bindings.ShowDescriptionWarning(warning);
        // Also frees the button that a refusal without retry has left locked.
        bindings.EnableConfirm(true);
    }

    private static void LocationSelection(string? code, EditGuildInfo info, EditGuildBindings bindings)
    {
        info.Location = code;
        bindings.EnableConfirm(true);
    }

    private void Confirm(EditGuildInfo info)
    {
        // Clean lets a space at the end stand while the player types, so it is cut here. These two
        // texts are fixed now, whereas icon, location and type are read from info when the request
        // is built.
        var (alias, description) = (info.Alias.TrimEnd(), info.Description.TrimEnd());
        if (alias.Length < GuildValidators.ShortestAlias)
        {
            Manager.Navigation.ShowError(GuildErrorType.AliasTooSmall);
        }
        else if (_createMode)
        {
            // Nothing is sent yet: the purchase side gets ConfirmCreation to call.
            Manager.Purchase.OnCreateGuildUpsellRequired(ConfirmCreation);
        }
        else if (Model.GuildInfo is { GuildMasterInfo: { } master } guild && guild.Alias != alias)
        {
            // Renaming uses up limited attempts, so the player is told how many remain. "Fox "
            // typed over "Fox" is equal after trimming and goes on without the question.
            Manager.ShowRenameConfirmation(master.AliasRemainingAttempts, ConfirmRename);
        }
        else
        {
            ConfirmRename();
        }

        void ConfirmCreation()
        {
            // Locks the button, so that a second tap doesn't send the request again while the
            // first is under way.
            BeginWaiting();
            Manager.CreateGuild(
                new() { GuildAlias = alias, GuildDescription = description, GuildIconId = info.IconId, GuildLocationCode = info.Location, Type = info.Type },
                OnGuildCreated,
                code => OnCreateFailed(code, info));
        }

        void ConfirmRename()
        {
            BeginWaiting();
            Manager.EditGuild(new() { GuildAlias = alias, GuildDescription = description, GuildIconId = info.IconId, GuildLocationCode = info.Location }, () => OnGuildEdited(info), code => OnEditFailed(code, info));
        }
    }

    private void BeginWaiting()
    {
        _bindings?.EnableSpinner(true);
        _bindings?.EnableConfirm(false);
    }

    /// <param name="info">What was sent. The player may have opened the editor again since.</param>
    /// <param name="mayRetry">Otherwise the player has to change something first.</param>
    private void EndWaiting(EditGuildInfo? info, bool mayRetry)
    {
        if (_info == info)
        {
            _bindings?.EnableSpinner(false);
            _bindings?.EnableConfirm(mayRetry);
        }
    }

    private void OnGuildCreated()
    {
        Manager.RefreshGuildTextState(null);
        Manager.Purchase.OnPaidCreateGuild();
        // Relies on the model holding the new guild by the time this is called.
        Views.ShowGuildCreationConfirmationView.Invoke(Model.GuildInfo!);
    }

    private void OnGuildEdited(EditGuildInfo info)
    {
        Manager.RefreshGuildTextState(null);
        // An edit leaves the player leading his guild, so OnModelChanged won't close the editor
        // and it is done here, unless another one has been opened since.
        if (_info == info)
        {
            Manager.Navigation.HideEditGuildView();
        }
    }

    private void OnCreateFailed(CreateCode? code, EditGuildInfo info)
    {
        // These three refusals lie in the texts, so sending them unchanged would fail again. After
        // others, also without a code, the button is freed.
        EndWaiting(info, mayRetry: code is not (CreateCode.GuildAliasAlreadyExist or CreateCode.AliasContainsUnallowedCharacter or CreateCode.DescriptionContainsUnallowedCharacter));
        ShowRefusal(isOutOfStep: code == CreateCode.PlayerAlreadyInAGuild, isAliasTaken: code == CreateCode.GuildAliasAlreadyExist);
    }

    private void OnEditFailed(EditCode? code, EditGuildInfo info)
    {
        // The first three are treated as a sign that the guild shown is out of date. They call for
        // a refresh, and like a taken name they leave the button locked.
        var (isOutOfStep, isAliasTaken) = (code is EditCode.NoUpdateRemaining or EditCode.IsNotAuthorized or EditCode.LastAliasPending, code == EditCode.AliasAlreadyExists);
        EndWaiting(info, mayRetry: !isOutOfStep && !isAliasTaken);
        ShowRefusal(isOutOfStep, isAliasTaken);
        if (code == EditCode.TooManyChangesRefused && _info == info && Model.GuildInfo is { HasAlias: false })
        {
            // The editor keeps a leader until the guild has a name, which it can't get before tomorrow.
            Manager.Navigation.HideEditGuildView();
        }
    }

    private void ShowRefusal(bool isOutOfStep, bool isAliasTaken)
    {
        if (isOutOfStep)
        {
            Manager.ShowRefreshPopup();
        }
        else
        {
            Manager.Navigation.ShowError(isAliasTaken ? GuildErrorType.AliasTaken : GuildErrorType.Default);
        }
    }

    private void Delete()
    {
        // The leader has to be the last member: with 2 the error appears, with 1 the confirmation.
        if (Model.GuildInfo?.MemberCount > 1)
        {
            Manager.Navigation.ShowError(GuildErrorType.GuildNotEmpty);
            return;
        }

        Manager.ShowDeleteConfirmation(ConfirmDelete);
    }

    private void ConfirmDelete()
    {
        // Taken before sending, so that the answer can be matched with the editor it came from.
        var info = _info;
        BeginWaiting();
        Manager.DeleteGuild(error => OnGuildDeleted(error, info));
    }

    private void OnGuildDeleted(Exception? error, EditGuildInfo? info)
    {
        // Success needs nothing here, as the model's change closes the editor. A failure frees the
        // button for another try.
        if (error != null)
        {
            EndWaiting(info, mayRetry: true);
            Manager.ShowFailure(error);
        }
    }
}
