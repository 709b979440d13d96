/*
 * Turns a class symbol into plain strings: its generated members, its table entry and its faults.
 * Of gathers the member models first, then hands them to the writers, and keeps no symbol in the
 * result, so two results compare by their text.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Kelvar.Generators.Components
{
    /// <summary>All that is written about one class, as finished text: equal text means that nothing has to be written anew.</summary>
    internal sealed record ClassModel(string Name, string FullName, string FileName, string Element, string Companions, string Members, string Entry, string Faults)
    {
        public static ClassModel Of(INamedTypeSymbol type)
        {
            var faults = new List<string>();
            // ToList runs MemberModel.Of at once, which fills the fault list as a side effect;
            // members with a fault come back as null and are dropped.
            var members = Symbols.AuthoredMembersOf(type).Select(member => MemberModel.Of(member, faults)).OfType<MemberModel>().ToList();
            if (members.Count > 0 && !Symbols.IsPartial(type))
            {
                faults.Add($"{type.Name} has authored members: make it a partial class");
                // Without members no second part is written, which could not compile beside a
                // class that is not partial.
                members.Clear();
            }

            var isComponent = Symbols.IsComponent(type);
            var isListed = isComponent && !type.IsAbstract && !type.IsGenericType && Symbols.IsReachable(type);
            var element = Symbols.FindAttribute(type, "ElementAttribute");
            // The file name must be free of angle brackets: "Kelvar.Pool<T, U>" becomes
            // "Kelvar.Pool_T_U_".
            return new ClassModel(
                type.Name,
                type.ToDisplayString(),
                type.ToDisplayString().Replace('<', '_').Replace('>', '_').Replace(',', '_').Replace(" ", ""),
                element?.ConstructorArguments[0].Value as string ?? "",
                string.Join(" ", element?.ConstructorArguments[1].Values.Select(other => ((ITypeSymbol)other.Value!).Name) ?? []),
                members.Count == 0 ? "" : MemberWriter.Write(type, members, isComponent),
                isListed ? TableWriter.Entry(type) : "",
                string.Join("\n", faults));
        }
    }
}
