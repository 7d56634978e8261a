using System.Text.Json;

namespace Gridwise.Player.NoticeCentre;

/// <summary>The part of a notice that is saved. The card on the screen derives from it.</summary>
public abstract partial class NoticeRecord : Component
{
    /// <summary>A notice in the save, with its state.</summary>
    public sealed class Status
    {
        public enum State
        {
            Unknown = -1,
            Unread = 0,
            Read = 1,
            Deleted = 2,
        }

        public State CurrentState { get; set; }
        public DateTime CreatedTime { get; set; }

        /// <summary>Null if the notice was deleted.</summary>
        public Config? ConfigData { get; set; }
        public bool IsTest => ConfigData?.IsTest == true;

        public bool HasExpired() => ConfigData?.control?.EndTime is { } end && GameSaveManager.TimeNow() >= end;

        public string GetConfigJson() => ConfigData?.Write() ?? "null";

        /// <summary>Parses a saved notice. If that is invalid, nothing changes.</summary>
        public void SetConfigJson(string json)
        {
            try
            {
                ConfigData = json is "" or "null" ? null : Config.Read(json);
            }
            catch (JsonException exception)
            {
                World.Current.Log.Warn($"A stored notice can't be read: {exception.Message}");
            }
        }

        public void MarkAsDeleted() => (CurrentState, ConfigData) = (State.Deleted, null);
    }
}
