using Kelvar.Data;

namespace Kelvar;

/// <summary>Tells the player what a great dragon does, the first time they meet.</summary>
public sealed class AlphaRulePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public DragonSpecies Alpha { get; set; }

    public string AlphaId { get; set; } = "";

    public override void OnShow()
    {
        PopupView.Title.Show(null, LocalizationUtils.GetDragonName(AlphaId));
        PopupView.AlphaRule.Show(Alpha, AlphaId, showAlphaName: false);
        PopupView.Close.Show();
        base.OnShow();
    }
}
