using System.ComponentModel;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Store;

/// <summary>What the back end sells for real money.</summary>
public interface IProductList : INotifyPropertyChanged
{
    /// <summary>None until the first answer.</summary>
    IReadOnlyList<ResourceProduct>? Products { get; }

    /// <summary>After a failure the products stay as they were.</summary>
    Task<IRequestError?> RefreshAsync();
}

/// <inheritdoc cref="IProductList"/>
[Service(typeof(IProductList))]
[method: Inject]
public sealed class ProductList(IPlatformInformation platformInfo, IGameServer gameServer) : NotifyPropertyChanged, IProductList
{
    public IReadOnlyList<ResourceProduct>? Products
    {
        get;
        private set => Change(ref field, value, nameof(Products));
    }

    public async Task<IRequestError?> RefreshAsync()
    {
        var (response, error) = await gameServer.SendWithIErrorAsync(new ResourceGetProductListRequest { Store = platformInfo.ToStoreCode() });
        if (error == null && response != null)
        {
            Products = [.. response.Products];
        }

        return error;
    }
}
