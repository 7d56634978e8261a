/*
 * Adds three columns of 64-bit numbers to "Players" and creates the tables "Doorsteps",
 * "EndedVisits" and "Lapses". Among the new tables, "Doorsteps" alone belongs to a player and is
 * deleted along with that player. Down removes the tables and columns again, and with them their
 * contents.
 */
using System;
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Postgres
{
    /// <inheritdoc />
    public partial class Limits : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // "Played" stays: a server of the version before may still run beside this one.
            migrationBuilder.AddColumn<long>(
                name: "Began",
                table: "Players",
                type: "bigint",
                nullable: false,
                defaultValue: 0L);

            // The column allows no null, so players that already exist need a value: they get 0,
            // which code reading it has to expect.
            migrationBuilder.AddColumn<long>(
                name: "DayBegan",
                table: "Players",
                type: "bigint",
                nullable: false,
                defaultValue: 0L);

            // Holds ticks, as in Player.PlayedUntil, which is why it is a bigint. Existing players
            // start with 0, the earliest possible time, until something writes a real one.
            migrationBuilder.AddColumn<long>(
                name: "PlayedUntil",
                table: "Players",
                type: "bigint",
                nullable: false,
                defaultValue: 0L);

            // "Tries" and "Last" are kept per player and place. The key has no generated part, so
            // the writer supplies both the owner and the place.
            migrationBuilder.CreateTable(
                name: "Doorsteps",
                columns: table => new
                {
                    Owner = table.Column<string>(type: "text", nullable: false),
                    Place = table.Column<int>(type: "integer", nullable: false),
                    Tries = table.Column<int>(type: "integer", nullable: false),
                    Last = table.Column<long>(type: "bigint", nullable: false)
                },
                constraints: table =>
                {
                    // One row per player and place: a further try at the same place has to update
                    // the row, since a second insert would violate the key.
                    table.PrimaryKey("PK_Doorsteps", x => new { x.Owner, x.Place });
                    table.ForeignKey(
                        name: "FK_Doorsteps_Players_Owner",
                        column: x => x.Owner,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // There is no reference to "Players", so these rows outlast the deletion of an account
            // and aren't cleared by it.
            migrationBuilder.CreateTable(
                name: "EndedVisits",
                columns: table => new
                {
                    Id = table.Column<string>(type: "text", nullable: false),
                    Ended = table.Column<DateTime>(type: "timestamp with time zone", nullable: false)
                },
                constraints: table =>
                {
                    // The same id can't be entered twice, so ending something that has already
                    // ended must cope with an existing row.
                    table.PrimaryKey("PK_EndedVisits", x => x.Id);
                });

            migrationBuilder.CreateTable(
                name: "Lapses",
                columns: table => new
                {
                    After = table.Column<long>(type: "bigint", nullable: false),
                    Before = table.Column<long>(type: "bigint", nullable: false)
                },
                constraints: table =>
                {
                    // No two lapses can share the same "After", while "Before" may repeat.
                    table.PrimaryKey("PK_Lapses", x => x.After);
                });
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            // The order of these three drops is free, since none of the tables refers to another.
            migrationBuilder.DropTable(
                name: "Doorsteps");

            migrationBuilder.DropTable(
                name: "EndedVisits");

            migrationBuilder.DropTable(
                name: "Lapses");

            // Running Up again after this gives every player 0, not the former value.
            migrationBuilder.DropColumn(
                name: "Began",
                table: "Players");

            migrationBuilder.DropColumn(
                name: "DayBegan",
                table: "Players");

            migrationBuilder.DropColumn(
                name: "PlayedUntil",
                table: "Players");
        }
    }
}
