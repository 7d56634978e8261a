using System.Text.Json;

namespace Gridwise.Player.NoticeCentre;

/// <summary>What is known of a notice without its looks.</summary>
public abstract partial class NoticeRecord : Component
{
    /// <summary>What the save keeps of a notice.</summary>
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

        /// <summary>None once it is deleted.</summary>
        public Config? ConfigData { get; set; }
        public bool IsTest => ConfigData?.IsTest == true;

        public bool HasExpired() => ConfigData?.control?.EndTime is { } end && GameSaveManager.TimeNow() >= end;

        public string GetConfigJson() => ConfigData?.Write() ?? "null";

        /// <summary>What can't be read leaves the status as it was.</summary>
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
