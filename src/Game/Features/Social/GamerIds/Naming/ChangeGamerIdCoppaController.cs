/*
 * Draws an adjective and a noun through the manager, at opening, on a reroll and after the server
 * refuses a name. Confirming joins the two, checks them against the current name and asks once
 * more before the base class sends them.
 */
using OmbrelNet.GameServer;

namespace Social.GamerId;

/// <summary>Lets a child draw names until one pleases, so that nothing about them gets into it.</summary>
public sealed class ChangeGamerIdCoppaController : ChangeGamerIdBaseController
{
    private ChangeGamerIdCoppaBindings _bindings = null!;
    private string _generatedAdjective = "";
    private string _generatedNoun = "";

    public ChangeGamerIdCoppaController(SocialManager socialManager) : base(socialManager) =>
        Connections.Connect(socialManager.GetEventBus<GamerIdViewEventBus>().ShowChangeCoppaView, OnOpenView);

    protected override ChangeGamerIdBaseBindings Bindings => _bindings;

    protected override void NewName()
    {
        (_generatedAdjective, _generatedNoun) = Manager.DrawCoppaName();
        _bindings.SetName(_generatedAdjective, _generatedNoun);
        _bindings.EnableConfirm(true);
    }

    private void OnOpenView(ChangeGamerIdContext context)
    {
        Context = context;
        Manager.Navigation.ShowChangeGamerIdCoppaView(context, OnCreateUi);
    }

    private ChangeGamerIdCoppaParameters OnCreateUi(ChangeGamerIdCoppaBindings bindings)
    {
        _bindings = bindings;
        // The bindings have to be stored before this call, and NewName follows so that the popup
        // opens with a name in it.
        OnViewCreated();
        NewName();
        return new() { OnConfirm = OnConfirm, OnReroll = NewName, OnClose = OnCloseView, CanClose = CanClose };
    }

    private void OnConfirm()
    {
        // Joined without a space, so "Brave" and "Fox" give "BraveFox". The local copy keeps the
        // confirmed name the same even if the fields are drawn anew.
        var name = _generatedAdjective + _generatedNoun;
        if (!RefuseIfCurrent(name))
        {
            Manager.ShowCoppaConfirmation(name, () => OnSubmit(name));
        }
    }
}
