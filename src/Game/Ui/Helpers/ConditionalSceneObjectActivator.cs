using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows and hides several objects together. They should all be hidden at first.</summary>
public sealed partial class ConditionalSceneObjectActivator : Component, ISelfValidating
{
    [Authored] private List<GameObject?> _togglableObjects = [];

    private bool? _isValid;

    public bool IsValid(string? fallbackName) => _togglableObjects.Count > 0 && _togglableObjects.TrueForAll(static node => node is { ActiveInHierarchy: false });

    /// <summary>How it was at the first look.</summary>
    public bool SelfValidate() => _isValid ??= IsValid(GameObject.Name);

    public void SetAllActive(bool value)
    {
        SelfValidate();
        foreach (var node in _togglableObjects)
        {
            node?.Active = value;
        }
    }

    public void ActivateAllSceneObjects() => SetAllActive(true);

    public void TurnOffAllSceneObjects() => SetAllActive(false);

    protected override void OnStart() => SelfValidate();
}
