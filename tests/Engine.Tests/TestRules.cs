[assembly: Sixfold.Engine.Tests.NoUnexpectedErrors]
