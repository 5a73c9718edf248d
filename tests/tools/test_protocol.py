"""Checks that client and server agree on requests and data, as tools/protocol.py reads them from the sources."""
import pathlib
import sys
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
import protocol


class Protocol(unittest.TestCase):
    @classmethod
    def setUpClass(cls):
        cls.client, cls.server = protocol.load(protocol.CLIENT), protocol.load(protocol.SERVER)

    def test_both_sides_agree(self):
        client, server = protocol.Client(self.client), protocol.Server(self.server)
        self.assertEqual(list(protocol.disagreements(client, server)), [])
        self.assertEqual((ROOT / protocol.PAGE).read_text().splitlines(),
                         protocol.describe(client, server).splitlines(), "run tools/protocol.py")

    def test_finds_mistakes(self):
        mistakes = [  # side, file, text, its replacement, what is reported about the file
            (self.client, "game/net/PlayerRequests.h", '"messages/markread"', '"messages/markreed"',
             'the server does not know the request "logged/messages/markreed"'),
            (self.client, "game/net/GuildRequests.h", 'Text<"action">', 'Text<"akcion">',
             'the server does not read "akcion" of logged/guild/applicationhandle'),
            (self.server, "server/features/chests/Chests.cpp", '"ntimes"', '"times"',
             'the client never sends "times" with logged/player/openwheel'),
            (self.server, "server/features/seasons/SeasonHandlers.cpp", '"players_season_ranking"', '"player_ranks"',
             'the client has no member "player_ranks"'),
            (self.client, "game/model/player/PlayerMessages.cpp", 'Member("reward"', 'Member("revard"',
             'the server never sends "revard" of PlayerMessage'),
        ]
        sides = {id(self.client): dict(self.client), id(self.server): dict(self.server)}
        for side, path, text, replacement, _ in mistakes:
            self.assertIn(text, side[path])
            sides[id(side)][path] = sides[id(side)][path].replace(text, replacement)
        found = list(protocol.disagreements(protocol.Client(sides[id(self.client)]),
                                            protocol.Server(sides[id(self.server)])))
        for _, path, _, _, report in mistakes:
            self.assertTrue([line for line in found if line.startswith(path + ":") and report in line],
                            f"{path}: {report}\nin\n" + "\n".join(found))


if __name__ == "__main__":
    unittest.main()
