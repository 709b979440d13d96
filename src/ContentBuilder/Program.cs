using Kelvar.ContentBuilder;

// Called by the build: content folder, folder of the bundles, folder of the conversion cache.
try
{
    new ContentBuild(args[0], args[1], args[2]).Run();
    return 0;
}
catch (ContentException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
