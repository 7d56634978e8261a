/*
 * Creates the "Letters" table in PostgreSQL, which ties a number and an answered flag to the path
 * of a player's letter. Up creates the table before the index that needs it, and Down drops the
 * table, which takes the index with it.
 */
using Microsoft.EntityFrameworkCore.Migrations;
using Npgsql.EntityFrameworkCore.PostgreSQL.Metadata;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Postgres
{
    /// <inheritdoc />
    public partial class Letters : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // PostgreSQL assigns the number when an insert leaves it out. "By default" also lets
            // an insert bring its own number, but that doesn't advance the sequence, so a later
            // generated number could collide with it.
            migrationBuilder.CreateTable(
                name: "Letters",
                columns: table => new
                {
                    Number = table.Column<int>(type: "integer", nullable: false)
                        .Annotation("Npgsql:ValueGenerationStrategy", NpgsqlValueGenerationStrategy.IdentityByDefaultColumn),
                    Owner = table.Column<string>(type: "text", nullable: false),
                    Path = table.Column<string>(type: "text", nullable: false),
                    Answered = table.Column<bool>(type: "boolean", nullable: false)
                },
                constraints: table =>
                {
                    table.PrimaryKey("PK_Letters", x => x.Number);
                    // Deleting a player deletes the player's letters in the same statement.
                    table.ForeignKey(
                        name: "FK_Letters_Players_Owner",
                        column: x => x.Owner,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // One player can't have two numbers for the same path, so a second insert fails, while
            // two players may use the same path.
            migrationBuilder.CreateIndex(
                name: "IX_Letters_Owner_Path",
                table: "Letters",
                columns: new[] { "Owner", "Path" },
                unique: true);
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            migrationBuilder.DropTable(
                name: "Letters");
        }
    }
}
