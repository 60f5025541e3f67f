using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public static class AppExtensions
{
    extension(App)
    {
        /// <summary>For code that can't be injected. Null until the services start.</summary>
        public static SettingsContainer? GetSettings() => SettingsContainer.Active;
    }
}
