/*
 * Silences the compiler's warning about an uninitialized non-nullable member when that member is
 * marked as authored. For each reported warning it resolves the places named there to declared
 * symbols and looks for the attribute on them.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Kelvar.Generators.Components
{
    /// <summary>Authored references are filled before any code of the class runs, so they need no value in the constructor.</summary>
    [DiagnosticAnalyzer(LanguageNames.CSharp)]
    public sealed class AuthoredFieldSuppressor : DiagnosticSuppressor
    {
        private static readonly SuppressionDescriptor Filled = new("AUTH101", "CS8618", "The template fills it.");

        public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions { get; } = ImmutableArray.Create(Filled);

        public override void ReportSuppressions(SuppressionAnalysisContext context)
        {
            foreach (var diagnostic in context.ReportedDiagnostics)
            {
                // With a written constructor the warning can sit on that constructor and name the
                // member only as an additional location, so both kinds of place are tried.
                if (diagnostic.AdditionalLocations.Prepend(diagnostic.Location).Any(place => IsAuthored(context, place)))
                {
                    context.ReportSuppression(Suppression.Create(Filled, diagnostic));
                }
            }
        }

        private static bool IsAuthored(SuppressionAnalysisContext context, Location place)
        {
            // A location outside source has no tree to search.
            if (place.SourceTree is not { } tree)
            {
                return false;
            }

            var node = tree.GetRoot(context.CancellationToken).FindNode(place.SourceSpan);
            // A constructor resolves to a symbol too, but carries no such attribute and so does
            // not match.
            return context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken) is { } symbol
                && Symbols.FindAttribute(symbol, "AuthoredAttribute") is not null;
        }
    }
}
