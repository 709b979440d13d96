/*
 * Fakes a download that never ends. Announce registers a manifest with one large bundle and binds
 * this object as service provider; it then answers requests for the HTTP protocol with itself,
 * reports some progress and leaves the response open.
 */
using Kelvar.Data;
using Ombrel.Assets;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery;

/// <summary>Announces a large bundle, and sends a part of it and then nothing more, so that a download can be looked at.</summary>
internal sealed class SampleAssetServer : IServiceProvider, IHttpProtocol
{
    private const int Size = 50_700_000;

    public static void Announce()
    {
        var manifest = new ServerManifest();
        var metadata = new Dictionary<string, string> { [BundleKeys.Name] = "sample", [BundleKeys.Hash] = new('0', BundleKeys.HashDigits) };
        manifest.Assets.Add(BundleKeys.SubTarget, new ServerManifestEntry(BundleKeys.SubTarget, "sample", metadata, [], Size, ""));
        BundleManifestHandler.ProcessRemoteManifest(manifest);
        ApplicationFacade.BindServiceProvider(new SampleAssetServer());
    }

    public object? GetService(Type serviceType) => serviceType.IsInstanceOfType(this) ? this : null;

    public Task<RawHttpResponse> SendAsync(RawHttpRequest request, CancellationToken cancellation, TimeSpan? timeout)
    {
        // Reports 31,687,500 of 50,700,000, which is 62.5 percent.
        request.Progress?.Invoke(Size / 8 * 5);
        // The task is never completed, so only cancellation ends the wait; the timeout is not
        // used.
        return new TaskCompletionSource<RawHttpResponse>().Task.WaitAsync(cancellation);
    }
}
