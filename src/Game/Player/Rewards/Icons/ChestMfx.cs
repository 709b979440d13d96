using Kelvar.Engine;

namespace Kelvar;

/// <summary>The stand on which a chest is shown, moved and tapped.</summary>
public sealed partial class ChestMfx : Component
{
    public const string DefaultAnimName = "Default";

    [Authored] private RectTransform _chestAnchor;
    [Authored] private AnimationPlayer _animation;
    [Authored] private Button _button;

    public void SetChest(GameObject? model) => model?.Transform.SetParent(_chestAnchor);

    /// <summary>Puts the chest of an id in the place of the one that was there, and lets it move.</summary>
    /// <returns>Whether there is such a chest.</returns>
    public bool ShowChest(string? chestId)
    {
        ClearChest();
        var info = AssetDatabase.ChestTemplateAsset.GetChestInfo(chestId);
        if (info?.Chest.LoadSync() is not { } model)
        {
            return false;
        }

        SetChest(model.Instantiate());
        PlayAnimation(info.AnimationName);
        return true;
    }

    public void SetButtonActive(bool active) => _button.GameObject.Active = active;

    /// <summary>A chest that has a clip of that name plays its own. Otherwise the stand moves it as a whole.</summary>
    public void PlayAnimation(string? animName)
    {
        var clip = string.IsNullOrEmpty(animName) ? DefaultAnimName : animName;
        if (_chestAnchor.GetComponentInChildren<AnimationPlayer>() is { } own && own.Animation?.FindState(clip) != null)
        {
            own.Play(clip);
        }
        else
        {
            _animation.Play(_animation.Animation?.FindState(clip) != null ? clip : DefaultAnimName);
        }
    }

    public void ClearChest()
    {
        _chestAnchor.DestroyChildren();
        _button.Click.RemoveAllListeners();
    }

    public void SetButtonCallback(Action callback)
    {
        _button.Click.RemoveAllListeners();
        _button.Click.AddListener(callback);
    }
}
