/*
 * Shows the popup for a new guild: the handler adds a sound to the opening, and the view trades
 * its close action for the guild, the continue action and the source of emblems, then fills its
 * controls from them.
 */
using AudioSystem;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Shows a new guild with a fanfare.</summary>
public sealed class GuildCreationConfirmationPopupHandler
    : SocialPopupHandler<GuildCreationConfirmationPopupView, GuildCreationConfirmationBindings, GuildCreationConfirmationParameters>
{
    public override void OnShow()
    {
        base.OnShow();
        AudioPlayer.PlayOnce(AudioEvents.Rewards.GetReveal());
    }
}

/// <summary>The banner, name and country of a guild that was just founded.</summary>
public sealed partial class GuildCreationConfirmationPopupView
    : SocialPopupViewBase, ISocialPopupView<GuildCreationConfirmationBindings, GuildCreationConfirmationParameters>
{
    [Authored] private GuildIconImage _icon;
    [Authored] private Label _alias;
    [Authored] private Label _location;
    [Authored] private ConfirmationButtonBlock _continueButton;

    public void Show(Func<GuildCreationConfirmationBindings, GuildCreationConfirmationParameters> initializationCallback, Action close)
    {
        // Taken apart by position, so the order of the record's members matters here.
        var (guild, onContinue, getIcon) = initializationCallback(new(close));
        (_alias.Text, _location.Text) = (guild.Alias, guild.LocationName);
        // The emblem may arrive after the popup is on screen; until then GuildIconImage shows its
        // plain banner.
        _icon.Show(guild.IconId, getIcon);
        _continueButton.ShowButton(new(onContinue, "global_ok"));
    }

    protected override ComponentBlockBase[] GetBlocks() => [_continueButton];
}
