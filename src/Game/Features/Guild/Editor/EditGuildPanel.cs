/*
 * Fills a form from a record of parameters and passes what the player does in it to that record's
 * callbacks. Show runs the caller's callback through Init, which hands over bindings to the
 * controls and gets the starting values and handlers in return; a reconnection runs the same
 * callback again. The public handlers for input do nothing while _parameters is null, that is
 * while the fields are being filled and after Close. ShowSpinner works out which controls can be
 * used from the wait, the player's age and _aliasEditable.
 */
using Kelvar;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Zodireru.Mvc;

namespace Social;

/// <summary>The form of a guild: emblem, name, country, description, and for a new one whether it chooses its members.</summary>
public sealed partial class EditGuildPanel : Component
{
    private readonly BusConnections _whileShown = new();

    [Authored] private Picture _iconImage;
    [Authored] private Button _iconButton;
    [Authored] private Label _guildTitleText;
    [Authored] private InputField _nameInput;
    [Authored] private Label _nameWarning;
    [Authored] private Dropdown _locationSelection;
    [Authored] private InputField _descriptionInput;
    [Authored] private Label _descriptionWarning;
    [Authored] private GameObject _typeRoot;
    [Authored] private Toggle _privateGuild;
    [Authored] private GameObject _spinner;
    [Authored] private Button _confirmationButton;
    [Authored] private Label _confirmationText;
    [Authored] private Button _deleteButton;

    private EditGuildParameters? _parameters;
    /// <summary>
    /// Set through the EnableAlias binding and read in ShowSpinner, so a change reaches the name
    /// field only with the next ShowSpinner call.
    /// </summary>
    private bool _aliasEditable;

    /// <summary>A child may look at the guild, and write nothing into it.</summary>
    private static bool IsReadOnly => IsUnderage<Coppa>() || IsUnderage<Gdpr>();

    public void Show(Func<EditGuildBindings, EditGuildParameters> initializationCallback)
    {
        Init(initializationCallback);
        // Drops the listener of an earlier Show, so that a reconnection refills the form from the
        // latest callback only.
        _whileShown.Dispose();
        _whileShown.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().ReconnectionSuccess, () => Init(initializationCallback));
    }

    public void OnEditIcon() => _parameters?.OnEditIcon();

    public void OnNameChanged(string text) => _parameters?.OnNameChanged(text);

    public void OnLocationSelection(int index) => _parameters?.OnLocationSelection(index);

    public void OnDescriptionChanged(string text) => _parameters?.OnDescriptionChanged(text);

    public void OnGuildTypeChanged(bool isClosed) => _parameters?.OnGuildTypeChanged(isClosed ? GuildType.Closed : GuildType.Open);

    public void OnConfirm() => _parameters?.OnConfirm();

    public void TellWhatNameLacks()
    {
        // Spaces at the end don't count, but those at the start do: "ab  " has a length of 2.
        // During a wait nothing is said.
        if (!_spinner.Active && _nameInput.Text.TrimEnd().Length < GuildValidators.ShortestAlias)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(GuildLocalizationKey.ErrorGuildAliasTooSmall));
        }
    }

    public void OnDelete() => _parameters?.OnDelete();

    protected override void OnDestroyed() => Close();

    private static bool IsUnderage<T>() where T : Legislation =>
        !SocialManager.Services.IsServiceDisabled<T>() && SocialManager.Services.GetLegislationState<T>() == LegislationState.Underage;

    /// <summary>
    /// A null key clears the warning, so one binding both shows and removes it.
    /// </summary>
    private static Action<string?> WarnIn(Label warning) => key => warning.Text = key == null ? "" : Localization.Get(key);

    /// <summary>The parameters are kept last, so that filling the fields doesn't count as typing.</summary>
    private void Init(Func<EditGuildBindings, EditGuildParameters> initializationCallback)
    {
        _parameters = null;
        // The callback can use the bindings before it returns, but a name or description that it
        // sets then is overwritten from parameters.Info below.
        var parameters = initializationCallback(new(
            SetAlias: text => _nameInput.Text = text,
            SetDescription: text => _descriptionInput.Text = text,
            SetConfirmButtonText: text => _confirmationText.Text = text,
            WarnIn(_nameWarning),
            WarnIn(_descriptionWarning),
            SetIcon: sprite => _iconImage.Art = sprite,
            ShowSpinner,
            EnableConfirm: isOn => _confirmationButton.Interactable = isOn,
            EnableAlias: isOn => _aliasEditable = isOn,
            Close));
        _guildTitleText.Text = Localization.Get(parameters.ShowDelete ? GuildLocalizationKey.EditGuildTitle : GuildLocalizationKey.CreateButton);
        _nameInput.Text = parameters.Info.Alias;
        _descriptionInput.Text = parameters.Info.Description;
        _locationSelection.Options = parameters.Locations;
        _locationSelection.SetSilently(parameters.DefaultLocation);
        // The toggle is on for a closed guild, the same mapping that OnGuildTypeChanged applies in
        // the other direction.
        _privateGuild.SetSilently(parameters.Info.Type == GuildType.Closed);
        _typeRoot.Active = parameters.ShowGuildType;
        _deleteButton.GameObject.Active = parameters.ShowDelete;
        _confirmationButton.GameObject.Active = !IsReadOnly;
        _parameters = parameters;
    }

    private void ShowSpinner(bool isWaiting)
    {
        var isWritable = !isWaiting && !IsReadOnly;
        _iconButton.Interactable = _locationSelection.Interactable = _descriptionInput.Interactable = isWritable;
        _nameInput.Interactable = isWritable && _aliasEditable;
        _deleteButton.Interactable = !isWaiting;
        _spinner.Active = isWaiting;
    }

    /// <summary>
    /// Also handed out as a binding, so that whoever gave the parameters can end the form while the
    /// panel lives on.
    /// </summary>
    private void Close()
    {
        _parameters = null;
        _whileShown.Dispose();
    }
}
