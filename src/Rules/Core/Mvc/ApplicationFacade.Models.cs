using System.Diagnostics.CodeAnalysis;

namespace Zodireru.Mvc;

public static partial class ApplicationFacade
{
    private static readonly Dictionary<Type, IModel> Models = [];

    public static TModel RegisterModel<TModel>() where TModel : class, IModel, new() => RegisterModel(new TModel());

    public static TInstance RegisterModel<TModel, TInstance>()
        where TModel : class, IModel
        where TInstance : class, TModel, new() => (TInstance)RegisterModel<TModel>(new TInstance());

    public static TModel RegisterModel<TModel>(TModel instance) where TModel : class, IModel
    {
        Models.Add(typeof(TModel), instance);
        return instance;
    }

    public static bool IsRegistered<TModel>() where TModel : class, IModel => Models.ContainsKey(typeof(TModel));

    public static bool TryGetModel<TModel>([NotNullWhen(true)] out TModel? model) where TModel : class, IModel =>
        TryFind(Models, out model);

    public static TModel GetModel<TModel>() where TModel : class, IModel => Find<IModel, TModel>(Models);

    /// <summary>Clears the model, then removes it.</summary>
    public static void UnregisterModel<TModel>() where TModel : class, IModel
    {
        GetModel<TModel>().Clear();
        Models.Remove(typeof(TModel));
    }

    public static void ClearAllModels()
    {
        foreach (var model in Models.Values.ToList())
        {
            model.Clear();
        }

        Models.Clear();
    }
}
