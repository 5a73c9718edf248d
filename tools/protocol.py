#!/usr/bin/env python3
"""Compares the requests and data members of the client with those of the server, and writes them to docs/protocol.txt.

    tools/protocol.py           writes the file and lists where the two sides disagree
    tools/protocol.py --check   only compares, also with the file

The two sides share no code, so this reads the sources of both. The tables below name the deliberate differences.
Members are compared by key alone; tests and walks report a key that its own class does not declare.
"""
import collections
import dataclasses
import functools
import itertools
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parents[1]
PAGE = "docs/protocol.txt"
CLIENT = ("framework", "services", "parts", "minigames", "game", "product", "demos")
SERVER = ("server",)
TOKEN = re.compile(r'R"\w*\(.*?\)\w*"|"(?:\\.|[^"\\\n])*"|\'(?:\\.|[^\'\\\n])\'|//[^\n]*', re.DOTALL)
CALL = re.compile(r"(?<![\w~])([A-Za-z_]\w*)\s*\(")
BRACKET = re.compile(r"[(){}\[\]]")
KEY = re.compile(r'"(\w+)"')
TASK = re.compile(r'"([\w/]+)"')

# Parameters that the local server has no use for: analytics, device facts, and what it simulates in a simpler way.
IGNORED = {
    "logged/battle/critgame": "debug_ratio",
    "logged/battle/move": "is_auto",
    "logged/battle/tutorial": "is_auto debug_ratio",
    "logged/cards/getdeck": "deck_id",
    "logged/cooking/homeroll": "isAuto",
    "logged/guild/edit": "country banner_csv",
    "logged/guild/join": "invitation_id bi_join_type",
    "logged/guild/joinpopupstatus": "type",
    "logged/guild/removemember": "reason",
    "logged/guild/search": "utc_offset",
    "logged/guild/takeover": "country",
    "logged/offer/addpending": "currency price",
    "logged/player/addrate": "email message",
    "logged/player/fbfriends": "force",
    "logged/player/getlotteries": "show_offers",
    "logged/player/getprofile": "check_invitation_status",
    "logged/player/init": "utc_offset device_id device_model device_ram",
    "logged/player/openlottery": "chest_id",
    "logged/player/savetutorial": "restore_state",
    "logged/player/searchplayer": "country",
    "logged/rushevent/move": "line is_auto",
    "logged/tournament/move": "is_auto",
    "unlogged/getclientstrings": "lang",
    "unlogged/getfilesinfo": "platform quality",
    "unlogged/getpreconfig": "device_id country_code first_game_start_ever",
    "unlogged/getstaticdata": "lang",
}
# Members that only other servers send, or that belong to content or to the device.
NOT_SENT = set("""
    __index after_tut_cnt apple assets_ts bre cfg cp dup_pts em facebook fbreward_tkn fch feature features games
    google hr_fl kick_h kick_reason linepts max_steps mgt mgtdays newb_q nopt pin_exp pin_msg plim replaced_item
    replaced_skin s_tkn sh_evade show_home skin_amount skins skins_amount stones_q t1 tournament_mode uncap_cnt
    uncap_cnt2 uncap_cnt3 vis
""".split())
# Parameters of features that the client does not offer.
UNUSED = {"is_tournament"}
# What the server writes elsewhere: HTTP answers, the world file and tables of its own.
NOT_LIVE_DATA = {"Crit", "Energy", "Format", "early", "hello", "late", "number", "reporter"}
CONTROL = {"if", "for", "while", "switch", "catch", "return", "sizeof", "static_assert", "decltype", "constexpr"}


def load(folders, root=ROOT):
    """Returns the text of each source file by its path."""
    return {str(path.relative_to(root)): path.read_text() for folder in folders
            for path in sorted((root / folder).rglob("*")) if path.suffix in (".h", ".cpp")}


def end_of(code, start):
    """Returns the place after the bracket that closes the one at `start`."""
    depth = 0
    for match in BRACKET.finditer(code, start):
        depth += 1 if match.group() in "({[" else -1
        if depth == 0:
            return match.end()
    return len(code)


def arguments(code, text, start):
    """Splits the arguments of the call whose opening bracket is at `start`."""
    end = end_of(code, start) - 1
    parts, depth, begin = [], 0, start + 1
    for at in range(start + 1, end):
        depth += (code[at] in "({[") - (code[at] in ")}]")
        if code[at] == "," and depth == 0:
            parts.append(text[begin:at].strip())
            begin = at + 1
    return [*parts, text[begin:end].strip()] if text[start + 1:end].strip() else []


@dataclasses.dataclass
class Function:
    source: "Source"
    name: str
    start: int  # of the header
    body: int  # of the opening brace
    end: int

    @property
    def header(self):
        return self.source.text[self.start:self.body]

    @property
    def text(self):
        return self.source.text[self.body:self.end]

    @property
    def signature(self):
        """The header without the initialisers of a constructor."""
        return self.source.text[self.start:end_of(self.source.code, self.source.code.index("(", self.start))]

    def calls(self):
        """Yields the name and the arguments of each call, also of those that initialise a base class."""
        for match in CALL.finditer(self.source.code, self.start + len(self.signature), self.end):
            if match[1] not in CONTROL:
                yield match[1], arguments(self.source.code, self.source.text, match.end() - 1), match.start()


class Source:
    """A C++ file. `text` has no comments, and `code` no texts either; places are the same in both."""

    @staticmethod
    @functools.cache
    def read(path, text):
        return Source(path, text)

    def __init__(self, path, text):
        self.path = path
        blank = lambda word: re.sub(r"[^\n]", " ", word)
        self.text = TOKEN.sub(lambda match: blank(match[0]) if match[0].startswith("//") else match[0], text)
        self.code = TOKEN.sub(lambda match: blank(match[0]), text)
        self.classes = {}  # bodies by name
        self.functions = list(self.find_functions(0, len(text)))

    def place(self, at):
        return f"{self.path}:{self.text.count(chr(10), 0, at) + 1}"

    def find_functions(self, start, end):
        begin = at = start
        while (brace := self.code.find("{", at, end)) >= 0:
            if (mark := max(self.code.rfind(mark, at, brace) for mark in ";}")) >= 0:
                begin = mark + 1
            close = end_of(self.code, brace)
            header = self.code[begin:brace]
            if header.count("(") != header.count(")"):  # a default argument, or a table
                at = close
                continue
            words = re.sub(r"^#.*$", "", header, flags=re.MULTILINE)
            while (outer := re.sub(r"<[^<>()]*>|\([^()]*\)", " ", words)) != words:
                words = outer
            declared = re.search(r"\b(?:struct|class|union) (\w+)[^=]*$", words)
            if declared or re.search(r"\b(namespace|extern)\b", words):
                if declared:
                    self.classes[declared[1]] = self.text[begin:close]
                yield from self.find_functions(brace + 1, close - 1)
            elif (name := CALL.search(header)) and "=" not in words:
                # The braces of a constructor's initialisers precede its body.
                while re.match(r"\s*[,{]", self.code[close:close + 200]):
                    brace = self.code.index("{", close)
                    close = end_of(self.code, brace)
                yield Function(self, name[1], begin, brace, close)
            begin = at = close


@dataclasses.dataclass
class Parameter:
    place: str | None  # None if one of several keys is chosen at run time
    type: str  # number, flag, text or list
    is_required: bool

    def accepts(self, sent):
        """The server reads a number also from digits, and a text or a list from both."""
        return self.type not in ("number", "flag") or sent.type in ("number", "flag")

    def describe(self, name):
        return f"{name}{'' if self.is_required else '?'}:{self.type}"


class Side:
    def __init__(self, files, is_relevant=""):
        self.sources = [Source.read(*file) for file in files.items() if re.search(is_relevant, file[1])]
        self.words = {word for text in files.values() for word in KEY.findall(text)}
        self.functions = collections.defaultdict(list)
        for source in self.sources:
            for function in source.functions:
                self.functions[function.name].append(function)


class Client(Side):
    """The requests that the client sends, and the classes that it reads the answers into."""
    KINDS = {"Number": "number", "Unsigned": "number", "NumberIfGiven": "number", "Digits": "number",
             "UnsignedDigits": "number", "Text": "text", "TextIfGiven": "text", "TextIfNotEmpty": "text",
             "Flag": "flag", "OnlyIfSet": "flag", "List": "list"}
    ADDERS = {"Add": "", "AddIfGiven": "", "AddIfNotEmpty": "text", "AddFlag": "flag", "AddIfSet": "flag",
              "AddDigits": "number", "AddList": "list"}
    GROUPS = {"LoggedMessage": "logged/", "UnLoggedMessage": "unlogged/", "NetworkMessage": ""}
    CLASS = re.compile(r"\b(?:struct|class) (\w+)(?: final)?\s*:\s*(?:public )?(?:\w+::)*(\w+)\s*"
                       r"(<(?:[^<>]|<[^<>]*>)*>)?")
    CHANNEL = re.compile(r'ChatTabControllerById\(\s*\w+,\s*"(\w+)"')  # the parameter that names a chat
    READ = re.compile(r'GetExtensionData<((?:[^<>]|<[^<>]*>)*)>\(\s*(?:"(\w+)"|(\w+))\)')

    def __init__(self, files):
        super().__init__(files, r"Message|Request|\bTYPE(_AS)?\(|ExtensionData|Primitive|Bridge|optional<|_ptr<")
        self.requests = {}  # parameters by task
        self.places = {}
        self.common = {}  # parameters that are added to requests from outside
        self.find_requests()
        self.members = collections.defaultdict(dict)  # (place, type) by class and key
        self.find_members()

    def find_requests(self):
        bases = {}
        for source in self.sources:
            for match in self.CHANNEL.finditer(source.text):
                self.common[match[1]] = Parameter(source.place(match.start(1)), "number", False)
            for match in self.CLASS.finditer(source.text):
                name, base, parameters = match.groups()
                if parameters is None:
                    bases[name] = base
                elif base in ("Request", "BlockingRequest", "UnLoggedRequest"):
                    start = match.start(3)
                    task = ("unlogged/" if base == "UnLoggedRequest" else "logged/") + TASK.search(parameters)[1]
                    self.places[task] = source.place(start)
                    self.requests.setdefault(task, {}).update({
                        key: Parameter(source.place(start + one.start()), self.KINDS[kind], "If" not in kind)
                        for one in re.finditer(r'(\w+)<"(\w+)">', parameters) for kind, key in [one.groups()]})
        written = set()
        for name in bases:
            chain = [name]
            while chain[-1] not in self.GROUPS and chain[-1] in bases and bases[chain[-1]] not in chain:
                chain.append(bases[chain[-1]])
            if chain[-1] in self.GROUPS and name not in self.GROUPS:
                written |= self.add_written(chain[:-1], self.GROUPS[chain[-1]])
        for functions in self.functions.values():
            for function in functions:
                if (function.source.path, function.start) not in written:
                    self.add_parameters(function, self.common, r"\b(?:message|init)\.$")

    def add_written(self, classes, group):
        """Adds a request whose constructor adds the parameters itself. Returns the functions that do."""
        makers = [[one for one in itertools.chain(*self.functions.values()) if re.search(rf"\b{name}\b", one.signature)]
                  for name in classes]
        parameters = {}
        for function in itertools.chain(*makers, self.functions["AddTo"]):
            if function.name != "AddTo" or any("AddTo(*this)" in one.text for one in makers[0]):
                self.add_parameters(function, parameters)
        for constructors in makers:
            if tasks := list(itertools.chain(*map(self.tasks_of, constructors))):
                for task, place in tasks:
                    self.places.setdefault(group + task, place)
                    self.requests.setdefault(group + task, {}).update(parameters)
                break
        return {(one.source.path, one.start) for one in itertools.chain(*makers)}

    def tasks_of(self, constructor):
        """Finds the name that a constructor passes to its base class."""
        for called, words, at in constructor.calls():
            if at >= constructor.body or not called.endswith("Message"):
                continue
            place = constructor.source.place(at)
            if literals := [word[1:-1] for word in words if re.fullmatch(r'"[\w/]+"', word)]:
                yield literals[-1], place
            elif words and words[-1].endswith("()"):
                for function in self.functions[words[-1][:-2]]:
                    for task in re.findall(r'return "([\w/]+)"', function.text):
                        yield task, place
            elif words:
                declared = rf'\b{constructor.name}\([^;]*string_view {re.escape(words[-1])} = "([\w/]+)"'
                for source in self.sources:
                    for task in re.findall(declared, source.text):
                        yield task, place

    def add_parameters(self, function, parameters, receiver=""):
        source = function.source
        for called, words, at in function.calls():
            if called not in self.ADDERS or not words or not KEY.fullmatch(words[0]):
                continue
            if not re.search(receiver, source.code[max(0, at - 20):at]):
                continue
            statement = source.code[source.code.rfind(";", 0, at) + 1:at]
            isRequired = "If" not in called and "if (" not in statement
            kind = self.ADDERS[called] or self.type_of(words[1], function)
            parameters.setdefault(words[0][1:-1], Parameter(source.place(at), kind, isRequired))

    @staticmethod
    def type_of(value, function):
        if re.search(r"\"|Get\(|String|string|Lang|Name|Model|DeviceId|Version\(|currency|Message", value):
            return "text"
        name = re.match(r"\*?(\w+)", value)
        declared = name and re.search(rf"([\w:<>]+)&? {name[1]}\b", function.header)
        return "text" if declared and "string" in declared[1] else "number"

    def find_members(self):
        """Finds the members of the classes that the live data consists of, from the root on."""
        tables = {}
        reached = {"Root"}
        bodies = collections.defaultdict(str)
        for source in self.sources:
            for name, body in source.classes.items():
                bodies[name] += body
            for function in source.functions:
                if function.name in ("TYPE", "TYPE_AS"):
                    name = re.search(r"TYPE(?:_AS\(\w+, |\()(?:\w+::)*(\w+)", function.header)[1]
                    tables.setdefault(name, []).append(function)
            for match in re.finditer(r'RootMember<([\w:]+)> \w+\("(\w+)"\)', source.text):
                self.members["Root"][match[2]] = source.place(match.start()), match[1].split("::")[-1]
                reached.add(match[1].split("::")[-1])
            for match in self.READ.finditer(source.text):
                key = match[2] or next(iter(re.findall(rf'\b{match[3]}(?: = |\[\] = |\{{)"(\w+)"', source.text)), None)
                if key:
                    self.members["(added by features)"][key] = source.place(match.start()), plain_type(match[1])
                reached |= set(re.findall(r"\w+", match[1]))
        done = set()
        while found := sorted(reached - done):
            for name in found:
                done.add(name)
                fields = bodies[name]
                bases = re.findall(r"\w+", " ".join(re.findall(r"^\s*(?:class|struct) [^{;]*", fields, re.MULTILINE)))
                reached |= set(bases) & (bodies.keys() | tables.keys())
                fields += "".join(bodies[base] for base in sorted(set(bases) & bodies.keys() - {name}))
                for table in tables.get(name, []):
                    if "ByPosition()" in table.text:
                        continue
                    for match in re.finditer(r'Member\(\s*"(\w+)",\s*&\w+::(\w+)', table.text):
                        declaration = rf"^\s*((?:[\w:]|<.*>)+)\s+(?:\w+(?: = \w+)?, )*{match[2]}\b[^(]*;"
                        declared = re.search(declaration, fields, re.MULTILINE)
                        kind = declared[1] if declared else "?"
                        self.members[name][match[1]] = table.source.place(table.body + match.start()), plain_type(kind)
                        reached |= set(re.findall(r"\w+", kind)) & (bodies.keys() | tables.keys())


def plain_type(name):
    """Shortens the type of a member: std::shared_ptr<Map<std::int64_t, Guild>> becomes {Guild}."""
    name = re.sub(r"\b(?:\w+::)+", "", name)
    name = re.sub(r"\b(?:u?int\d+_t|double|float|int)\b", "number", name)
    name = re.sub(r"\b(?:string|string_view)\b", "text", name)
    name = re.sub(r"\bbool\b", "flag", name)
    while (inner := re.sub(r"\b(?:Primitive|PrimitiveBuffered|shared_ptr|optional)<(.*)>$", r"\1", name)) != name:
        name = inner
    name = re.sub(r"^(?:Map|MapFromArray|map|unordered_map)<\w+, (.*)>$", r"{\1}", name)
    return re.sub(r"^(?:Array|vector)<(.*)>$", r"[\1]", name)


class Server(Side):
    """The requests that the server handles, and the keys that it writes."""
    READ = re.compile(r"\b[Rr]equest\.(Number|Text|Flag|List|Has)\(")
    HANDLED = re.compile(r'\{\s*"([\w/]+)",\s*(\w+)\}')
    ACKNOWLEDGED = re.compile(r"for \(const char\* task : \{([^}]*)\}\)\s*feature\.(Anonymous)?Tasks")

    def __init__(self, files):
        super().__init__(files)
        self.requests, self.places, self.answers = {}, {}, {}
        self.common = {}
        text = "".join(files.values())  # such as ["tk" + team]
        self.composed = {*(f"{key}\\d" for key in re.findall(r'\["(\w+)" \+', text)),
                         *(f"\\w+{key}" for key in re.findall(r'\+ "(\w+)"\]', text))}
        reached = set()
        for source in self.sources:
            for match in re.finditer(r"\.(Anonymous)?Tasks = \{", source.text):
                tasks = source.text[match.end() - 1:end_of(source.code, match.end() - 1)]
                for task in self.HANDLED.finditer(tasks):
                    name = ("unlogged/" if match[1] else "logged/") + task[1]
                    self.places[name] = source.place(match.end() - 1 + task.start())
                    self.requests[name], self.answers[name] = {}, set()
                    self.follow(task[2], source, name, reached)
            for match in self.ACKNOWLEDGED.finditer(source.text):
                for task in TASK.finditer(match[1]):
                    name = ("" if match[2] else "logged/") + task[1]  # these anonymous ones have no group
                    self.places[name] = source.place(match.start(1) + task.start())
                    self.requests[name], self.answers[name] = None, set()
        for functions in self.functions.values():
            for function in functions:
                if (function.source.path, function.start) not in reached:
                    self.read_parameters(function, [], self.common)

    def follow(self, name, source, task, reached):
        """Collects what the handler of a task and the functions that it passes its call to read and answer."""
        seen, left = set(), [(name, source, [])]
        while left:
            name, source, given = left.pop()
            functions = self.functions[name]
            for function in [one for one in functions if one.source is source] or functions:
                place = function.source.path, function.start
                self.read_parameters(function, given, self.requests[task])
                if place in seen:
                    continue
                seen.add(place)
                body = function.text
                self.answers[task] |= set(re.findall(r'\b[Aa]nswer(?:\[| = \{\{)"(\w+)"', body))
                for called, words, _ in function.calls():
                    if {"call", "request", "call.Request", "call.Answer", "answer", "*this"} & set(words):
                        left.append((called, function.source, [word for word in words if word.startswith('"')]))
        reached |= seen

    def read_parameters(self, function, given, parameters):
        text, code = function.source.text, function.source.code
        for match in self.READ.finditer(text, function.body, function.end):
            words = arguments(code, text, match.end() - 1)
            place = function.source.place(match.start())
            if words[0].startswith('"'):
                keys = [words[0]]
            elif re.search(rf"char\* {re.escape(words[0])}\b", function.header):
                keys = given or re.findall(rf'char\* {words[0]} = ("\w+")', function.header)
            else:
                keys = TASK.findall(text)  # from a table in this file
                keys, place = [f'"{key}"' for key in keys], None
            isRequired = place is not None and match[1] in ("Number", "Text") and len(words) == 1
            kind = {"Number": "number", "Flag": "flag", "List": "list"}.get(match[1], "text")
            for key in keys:
                old = parameters.get(key[1:-1])
                if old is None or match[1] != "Has" and old.type == "":
                    parameters[key[1:-1]] = Parameter(place, "" if match[1] == "Has" else kind, isRequired)

    def sends(self, key):
        return key in self.words or any(re.fullmatch(pattern, key) for pattern in self.composed)

    def written(self):
        """Yields the keys of the objects that functions of the server build."""
        for source in self.sources:
            for function in source.functions:
                for match in re.finditer(r'\{"(\w+)",|\["(\w+)"\] = ', function.text):
                    yield match[1] or match[2], source.place(function.body + match.start())


def disagreements(client, server):
    """Yields a line for each request, parameter or member that only one side knows."""
    for task in sorted(client.requests.keys() - server.requests.keys()):
        yield f'{client.places[task]}: the server does not know the request "{task}"'
    for task in sorted(server.requests.keys() - client.requests.keys()):
        yield f'{server.places[task]}: the client never sends the request "{task}"'
    for task in sorted(client.requests.keys() & server.requests.keys()):
        sent, read = client.requests[task], server.requests[task]
        for name, parameter in (read or {}).items():
            if parameter.place and name not in {*sent, *client.common, *UNUSED}:
                yield f'{parameter.place}: the client never sends "{name}" with {task} ({client.places[task]})'
            elif name in sent and not parameter.accepts(sent[name]):
                yield f'{parameter.place}: "{name}" of {task} is sent as {sent[name].type} ({sent[name].place})'
        expected = {*(sent if read is None else read), *server.common, *IGNORED.get(task, "").split()}
        for name, parameter in sent.items():
            if name not in expected:
                yield f'{parameter.place}: the server does not read "{name}" of {task} ({server.places[task]})'
    for key, place in server.written():
        if key not in client.words and key not in NOT_LIVE_DATA:
            yield f'{place}: the client has no member "{key}"'
    for name, members in client.members.items():
        for key, (place, _) in members.items():
            if not server.sends(key) and key not in NOT_SENT:
                yield f'{place}: the server never sends "{key}" of {name}'


def describe(client, server):
    """Returns the text of the page."""
    lines = [HEAD, "# Requests\n"]
    common = {name: one for name, one in client.common.items() if name != "req_id"}
    lines.append("any request: " + " ".join(one.describe(name) for name, one in sorted(common.items())) + "\n")
    for task, parameters in sorted(client.requests.items()):
        read = server.requests.get(task)
        words = [one.describe(name) if read is not None and (name in read or name in server.common) else
                 f"({one.describe(name)})" for name, one in parameters.items()]
        answer = sorted(server.answers.get(task, ()))
        lines.append(" ".join([task, *words]) + (" -> " + " ".join(answer) if answer else ""))
    lines.append("\n# Data\n")
    for name, members in sorted(client.members.items(), key=lambda entry: (entry[0] != "Root", entry[0])):
        words = [f"{key}:{kind}" if server.sends(key) else f"({key}:{kind})" for key, (_, kind) in members.items()]
        lines.append(f"{name} = " + ", ".join(words))
    return "\n".join(lines) + "\n"


HEAD = """\
What the client and the server say to each other. tools/protocol.py writes this page from the sources of both sides.

A request is followed by its parameters, of which "?" marks those that may be missing, and "->" by what its answer may
contain besides changes of the player's own data. A data class is followed by its members: [T] is a list, {T} a map.
The local server ignores the parameters in parentheses and never sends the members in parentheses.
"""


def main():
    """Returns whether the sides disagree."""
    client, server = Client(load(CLIENT)), Server(load(SERVER))
    found = list(disagreements(client, server))
    page = describe(client, server)
    if "--check" not in sys.argv:
        (ROOT / PAGE).write_text(page)
    elif (ROOT / PAGE).read_text() != page:
        found.append(f"{PAGE} is out of date: run tools/protocol.py")
    print("\n".join(found), end="\n" if found else "")
    return bool(found)


if __name__ == "__main__":
    sys.exit(main())
