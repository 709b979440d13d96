/*
 * Answers questions about symbols by comparing names, since the generator has no reference to the
 * engine's own types. The member query looks at one class alone, and AuthoredBase repeats it up
 * the base classes. The checks for reachability and for partial declarations climb outwards
 * through the containing types instead.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Kelvar.Generators.Components
{
    /// <summary>What the generator asks of the program's classes.</summary>
    internal static class Symbols
    {
        private const string Engine = "Kelvar.Engine.";

        public static readonly SymbolDisplayFormat FullName = SymbolDisplayFormat.FullyQualifiedFormat;

        public static bool IsComponent(ITypeSymbol? type)
        {
            // The walk starts at the type itself, so the component class counts as a component;
            // null gives false.
            for (; type is not null; type = type.BaseType)
            {
                if (type.ToDisplayString() == Engine + "Component")
                {
                    return true;
                }
            }

            return false;
        }

        public static bool IsEngineType(ITypeSymbol type, string name) =>
            type.Name == name && type.ContainingNamespace?.ToDisplayString() == "Kelvar.Engine";

        /// <summary>
        /// Takes the bare class name and adds the engine namespace, so an attribute of the same
        /// name from elsewhere is not found.
        /// </summary>
        public static AttributeData? FindAttribute(ISymbol symbol, string name) =>
            symbol.GetAttributes().FirstOrDefault(attribute => attribute.AttributeClass?.ToDisplayString() == Engine + name);

        /// <summary>
        /// Inherited members are not included, as GetMembers returns only what the class itself
        /// declares.
        /// </summary>
        public static IEnumerable<ISymbol> AuthoredMembersOf(INamedTypeSymbol type) =>
            type.GetMembers().Where(member => member is IFieldSymbol or IPropertySymbol && FindAttribute(member, "AuthoredAttribute") is not null);

        /// <summary>The nearest class below <paramref name="type"/> in the line of its bases that has authored members.</summary>
        public static INamedTypeSymbol? AuthoredBase(INamedTypeSymbol type)
        {
            var below = type.BaseType;
            while (below is not null && !AuthoredMembersOf(below).Any())
            {
                below = below.BaseType;
            }

            // Null when the bases run out without an authored member.
            return below;
        }

        /// <summary>Whether code outside the class can name it.</summary>
        public static bool IsReachable(INamedTypeSymbol type) =>
            type.DeclaredAccessibility is not (Accessibility.Private or Accessibility.Protected)
            && (type.ContainingType is null || IsReachable(type.ContainingType));

        /// <summary>
        /// Every declaration must be partial, and every containing type as well, because a
        /// generated part of a nested class has to reopen all the types around it.
        /// </summary>
        public static bool IsPartial(INamedTypeSymbol type) =>
            type.DeclaringSyntaxReferences.All(part => part.GetSyntax() is TypeDeclarationSyntax declaration
                && declaration.Modifiers.Any(modifier => modifier.Text == "partial"))
            && (type.ContainingType is null || IsPartial(type.ContainingType));

        /// <summary>
        /// A property also counts as having a value when it is computed, that is, expression-bodied
        /// or with bodies in all its accessors. The test for a missing accessor list must stay
        /// before IsAuto, which relies on the list being there.
        /// </summary>
        public static bool HasStartValue(ISymbol member) =>
            member.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() switch
            {
                VariableDeclaratorSyntax field => field.Initializer is not null,
                PropertyDeclarationSyntax property => property.Initializer is not null || property.AccessorList is null || !IsAuto(property),
                _ => false,
            };

        private static bool IsAuto(PropertyDeclarationSyntax property) =>
            property.AccessorList!.Accessors.Any(accessor => accessor.Body is null && accessor.ExpressionBody is null);
    }
}
