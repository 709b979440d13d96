/*
 * Holds the "Cache" settings, in which human-readable entries are off by default.
 */
using System.ComponentModel;

namespace OmbrelNet.Framework;

[Configuration("Cache")]
public sealed class CacheConfiguration
{
    [Description("Serialize cache entries in human-readable format.")]
    public bool HumanReadable { get; set; }
}
