/*
 * Carries the chat's wishes over to the game's navigation, its popups and a preferences file for
 * each account. The views and the report popup receive the controller's callback, through which
 * bindings and parameters are exchanged. It keeps no state: the navigation and the file are looked
 * up anew at each use.
 */
using Kelvar.Navigation;
using OmbrelNet.Utilities;
using Social;
using Social.Chat;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The game's screens and files, as the guild's chat uses them.</summary>
public sealed class GuildChatImplementation : IChatNavigation, IChatGuidelines
{
    private const string GuidelinesAgreedKey = "GuidelinesAgreed";

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Opened when it is needed: at the start nobody knows the account yet.</summary>
    private static Preferences Guidelines =>
        new(SocialManager.Services.GetDirectoryManager(), $"GuidelinesCache.{SocialManager.Services.GetAccountId()}.json", encrypt: false);

    /// <summary>
    /// If the guild's screen isn't there, the callback is dropped and the controller gets no
    /// bindings.
    /// </summary>
    public void ShowGuildChatView(Func<ChatBindings, ChatParameters> callback) => Navigation.Model.GetView<GuildView>()?.Initialize(callback);

    public void ShowDisabledView(Func<ChatDisabledBindings, ChatDisabledParameters> callback) => Navigation.Model.GetView<GuildView>()?.Initialize(callback);

    public void ShowReportChatMessageView(Func<ReportChatMessageBindings, ReportChatMessageParameters> callback)
    {
        Navigation.ShowPopup<ReportChatMessagePopupHandler>(out var popup);
        // Set after ShowPopup has returned, so this relies on the popup calling it later than
        // that.
        popup.OnCreated = callback;
    }

    public void ShowMutePlayerView(Action onAgree, string alias, string tag) =>
        Confirm(ChatLocalizationKey.MutePopupTitle, ChatLocalizationKey.MutePopupMessage, ChatLocalizationKey.MuteButton, onAgree, alias, tag);

    public void ShowUnmutePlayerView(Action onAgree, string alias, string tag) =>
        Confirm(ChatLocalizationKey.UnmutePopupTitle, ChatLocalizationKey.UnmutePopupMessage, ChatLocalizationKey.UnmuteButton, onAgree, alias, tag);

    public void ShowChatGuidelines() => ApplicationFacade.GetResource<WebViewPopupPool>().Get().Show(Localization.Get(ChatLocalizationKey.GuidelinesUrl));

    /// <summary>
    /// A missing entry counts like a stored false: the player is asked.
    /// </summary>
    public bool NeedsGuidelinesAgreement() => !(Guidelines.TryGet<bool>(GuidelinesAgreedKey, out var agreed) && agreed);

    public void Agree()
    {
        // Each read of Guidelines makes a new object. Setting on one and saving another would lose
        // the agreement, so one is held for both steps.
        var file = Guidelines;
        file.Set(GuidelinesAgreedKey, true);
        file.SaveToDisk();
    }

    /// <summary>Only letters and digits of the name go into the styled text.</summary>
    private static void Confirm(string title, string message, string button, Action onAgree, string alias, string tag) => SocialManager.Instance.Navigation.ShowConfirmationPopup(new()
    {
        Illustration = "icons/muted",
        TitleLocalizationKey = title,
        MessageText = Localization.Format(message, $"{Plain(alias)}\u00A0<color=#8A6244>{Plain(tag)}</color>"),
        ButtonLocalizationKey = button,
        ShowClose = true,
    }).Then(onAgree);

    /// <summary>
    /// The brackets of a tag fall away, so a name can't style the text: "&lt;b&gt;Ann" becomes
    /// "bAnn". Spaces and the tag's separator stay.
    /// </summary>
    private static string Plain(string name) => string.Concat(name.Where(letter => char.IsLetterOrDigit(letter) || letter is ' ' or PublicGamerInfo.TagSeparator));
}
