using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Begins a purchase in the store, and covers the screen until the store has answered.</summary>
public sealed class BuyInProgessPopupHandler : PopupHandlerBase<BuyIapView>
{
    public string ProductId { get; set; } = "";

    public override bool CanBackOut => false;

    public override void OnShow()
    {
        ApplicationFacade.GetManager<IapManager>().Purchase(ProductId);
        base.OnShow();
    }
}

/// <summary>A spinner over everything.</summary>
public sealed class BuyIapView : PopupViewBase;
