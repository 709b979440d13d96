/*
 * Draws the browser's three lists and passes the player's actions on to the controller through
 * GuildBrowserParameters. The controller answers through the bindings given in Show: suggestions
 * are stored in the panel, while invitations and requests are read from the model. Both routes end
 * in OnModelChanged, which rebuilds the lists. The parameters are set from Show until Close, and
 * without them actions and redraws do nothing.
 */
using Kelvar.Engine;

namespace Social;

/// <summary>The guild tab of a player without a guild: invitations, requests that wait, suggestions, and the ways to search and to found.</summary>
public sealed partial class GuildBrowserPanel : Component
{
    /// <summary>What needs the player to write, which children may not.</summary>
    [Authored] private List<GameObject> _writingParts = [];
    [Authored] private InputField _guildSearchInputField;
    [Authored] private GameObject _clearSearchButton;
    [Authored] private GameObject _noGuildsFoundMessage;
    [Authored] private Label _noGuildsFoundText;
    [Authored] private GameObject _spinner;
    [Authored] private GuildGroupPanel _inviteGroup;
    [Authored] private GuildGroupPanel _pendingRequestGroup;
    [Authored] private GuildGroupPanel _suggestedGroup;
    [Authored] private ScrollView _scroll;

    private GuildBrowserParameters? _parameters;
    /// <summary>
    /// Kept here because the model doesn't hold the suggestions, and each redraw needs them again.
    /// </summary>
    private List<PublicGuildInfo> _suggestedGuilds = [];

    /// <summary>Also while the profile of a guild lies over it.</summary>
    public bool IsOpen => _parameters != null;

    public void Show(Func<GuildBrowserBindings, GuildBrowserParameters> initializationCallback)
    {
        GameObject.Active = true;
        _writingParts.ForEach(static part => part.Active = SocialUtil.AreAgeGatesOff);
        _guildSearchInputField.Text = "";
        // The controller starts its first fetch inside this call. Suggestions that arrive before
        // it returns are only stored, as _parameters is still null, and the OnModelChanged below
        // draws them.
        _parameters = initializationCallback(new(Close, UpdateSuggestedGuilds, isOn => _spinner.Active = isOn, ShowNoGuildsMessage));
        _parameters.Model.OnChanged += OnModelChanged;
        OnModelChanged();
        _scroll.VerticalNormalizedPosition = 1;
    }

    public void OnCreate() => _parameters?.OnCreate();

    public void OnSearch() => _parameters?.OnSearch();

    public void OnSearchSubmit(string text)
    {
        // Takes the old results away while the new search runs; invitations and requests stay.
        UpdateSuggestedGuilds([]);
        _parameters?.OnSearchSubmit(text);
    }

    /// <summary>
    /// Repeats the search for the text in the field. If that is blank, the controller brings new
    /// suggestions instead.
    /// </summary>
    public void OnRefresh() => OnSearchSubmit(_guildSearchInputField.Text);

    public void OnClearSearchInput()
    {
        _guildSearchInputField.Text = "";
        UpdateSuggestedGuilds([]);
        _parameters?.OnClearSearch();
    }

    protected override void OnCreated() => _guildSearchInputField.Changed.AddListener(text => _clearSearchButton.Active = text.Length > 0);

    /// <summary>
    /// Covers a panel destroyed while open; after Close the parameters are null and nothing is left
    /// to detach.
    /// </summary>
    protected override void OnDestroyed() => _parameters?.Model.OnChanged -= OnModelChanged;

    private void Close()
    {
        // Must come before the parameters are dropped, since the model is reached through them.
        _parameters?.Model.OnChanged -= OnModelChanged;
        _parameters = null;
        _suggestedGuilds = [];
        GameObject.Active = false;
        Array.ForEach([_inviteGroup, _pendingRequestGroup, _suggestedGroup], static group => group.Show([]));
    }

    private void ShowNoGuildsMessage(string? key)
    {
        _noGuildsFoundMessage.Active = key != null;
        _noGuildsFoundText.Text = key == null ? "" : Localization.Get(key);
    }

    private void UpdateSuggestedGuilds(List<PublicGuildInfo> guilds)
    {
        _suggestedGuilds = guilds;
        OnModelChanged();
    }

    private void OnModelChanged()
    {
        if (_parameters is not { Model: var model } parameters)
        {
            return;
        }

        _inviteGroup.Show(model.Invitation.ConvertAll(entry => new GuildEntryPanelData(entry.Guild, GuildEntryType.Invited, parameters, entry.ExpirationDateInMillis, entry)));
        _pendingRequestGroup.Show(model.RequestedJoin.ConvertAll(entry => new GuildEntryPanelData(entry.Guild, GuildEntryType.JoinRequested, parameters, entry.ExpirationDateInMillis)));
        // A guild that has invited the player or been asked already is left out of the
        // suggestions. With 3 invited and 5 requested, suggestions 5 and 8 show only 8.
        var listed = model.Invitation.Select(entry => entry.Guild.Id).Concat(model.RequestedJoin.Select(entry => entry.Guild.Id)).ToHashSet();
        _suggestedGroup.Show([.. _suggestedGuilds.Where(guild => !listed.Contains(guild.Id)).Select(guild => new GuildEntryPanelData(guild, GuildEntryType.Suggested, parameters))]);
    }
}
