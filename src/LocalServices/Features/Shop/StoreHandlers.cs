using OmbrelNet.Store;

namespace Kelvar.LocalServices.Features;

/// <summary>Nothing is sold for real money.</summary>
internal sealed class ProductListHandler : CommandHandler<ResourceGetProductListRequest, ResourceGetProductListResponse>
{
    protected override ResourceGetProductListResponse Handle(ResourceGetProductListRequest request, Session session) => new();
}
