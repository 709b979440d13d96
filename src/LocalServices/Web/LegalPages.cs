/*
 * Holds the terms and the privacy notice as constant HTML fragments, without html or body tags,
 * and a content type that names UTF-8 as their encoding.
 */
namespace Kelvar.LocalServices.Web;

/// <summary>What the player accepts at the first start.</summary>
internal static class LegalPages
{
    public const string ContentType = "text/html; charset=utf-8";

    public const string Terms = "<title>Terms</title><h1>Terms</h1>"
        + "<p>The game and its services run on your own machine. Play as much as you like, and be kind to the dragons.</p>";

    public const string Privacy = "<title>Privacy</title><h1>Privacy</h1>"
        + "<p>Your account and everything in it stay in a folder of this machine. Nothing is sent anywhere else.</p>";
}
