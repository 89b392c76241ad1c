/*
 * Translates between the names that scripts and screens use and the uids of menus and story
 * scenes, and holds the uids of the chapters. A story scene can have two names: its key in
 * `storyScenes` and its `name` in the index of documents. `sceneUid` looks in `screenUids` first
 * and hands other names to `storyScene`, which takes the entry or derives one by hashing the name.
 * `storySceneName` goes the other way, from a uid back to the key. The tables hold constant data,
 * so the functions can be called in any order, but existing uids must stay as they are because
 * saved games contain them.
 */
import { uidFromName } from "./uids";

/**
 * The keys also serve as `parent` of the scenes that stand directly in a chapter. Whoever renames
 * a chapter must therefore change those parents and the fallback in `storyScene`, which names
 * "Chapter 1". Chapter uids are always written out, as `uidFromName` has no kind for chapters.
 */
export const chapterUids = {
  "Chapter 1": "49DC3EE6267197419859C9E4D23776294B50",
  "Chapter 2": "16F8D2FB2352C3459B1A50600525CC858171",
  "Chapter 3": "C3042E46134EE14C7F08C81146B2BE9D29D0",
  "In-Game UI": "0680E2763533F740B54A6C139E537CF59C20",
} as const;

/**
 * Follows the keys of `chapterUids`, so a chapter added there belongs to this type at once.
 * `StoryScene.parent` is a wider type because a parent can also be a scene.
 */
export type ChapterName = keyof typeof chapterUids;

/** Uids of the game's menus, which the engine runs like scenes. */
export const screenUids = {
  "Title Screen": "96EB6CA99CCFF94DE04917C216F085E8E747",
  "Load Menu": "E8023FF12DF3024AE35A80B7D3690BED05F3",
  "Save Menu": "788F76F4231BE442882AEDA37BCF0AE6556B",
  "CG Gallery": "83F3B6066A2EE444DD0AD086BF9D53D4A299",
  "CG Gallery Image": "6B0FBC3B061A7846A419EB35B0B1312F24FF",
  "Settings Menu": "20047CED82D9664F912885F8DD2F79B3C1E8",
  "Language Menu": "788DF6BF5D09F548196B6529F41881A2BCE9",
} as const;

/**
 * Derived from the table, so a menu added there also becomes a `SceneName`, and `sceneUid` accepts
 * it without another change.
 */
export type ScreenName = keyof typeof screenUids;

/**
 * Place of a story scene in the tree of documents. The key from `storyScenes` is not repeated
 * here, which is why `storySceneName` has to search the table. For example, the scene with the key
 * "Approach Arvan" has the name "Dekati Arvian", the parent "Intro Formal" and the order 0.
 */
interface StoryScene {
  /**
   * Identifies the scene even where index names repeat: "Obey Mother A" and "Obey Mother B" have
   * the same `name` but different uids. Derived uids have the same form, 36 uppercase hexadecimal
   * digits.
   */
  readonly uid: string;
  /** Name in the index of all documents. Do not change an outdated name: host pages may use it. */
  readonly name: string;
  /** Name of the scene from which this scene branches off, or of the chapter that contains it. */
  readonly parent: string;
  /** Position in the parent's list of branches. */
  readonly order: number;
}

/**
 * The first three parameters are all strings, so the compiler does not notice if two of them
 * change places. `parent` takes the key of the parent scene, such as "Intro Formal", and not its
 * index name "Formal".
 */
const scene = (uid: string, name: string, parent: string, order: number): StoryScene => ({
  uid,
  name,
  parent,
  order,
});

/**
 * Scenes whose name or uid differs from the one that the build would derive from the story script. New scenes need no
 * entry here, only their script.
 */
export const storyScenes = {
  Prologue: scene("0914B1F73C13664E242AECF7372C844AEE28", "Prologue", "Chapter 1", 0),
  "Scene 1": scene("DC86DDC4589213445A7B44B312F79DDCFC4A", "Scene 1", "Chapter 1", 1),
  "Intro Formal": scene("867EFA3A5845A64BEE6A37811DFCF549460C", "Formal", "Scene 1", 0),
  "Approach Arvan": scene("97EC2597256C05406A68E895E6D51608B318", "Dekati Arvian", "Intro Formal", 0),
  "Intro Friendly": scene("3494755A26DFE849603A1761169D3AF2D11B", "Ramah", "Scene 1", 1),
  "Drink Cola": scene("38FD90134D540941D299E11592EE9533962D", "Minum cola", "Intro Friendly", 0),
  "Intro Arrogant": scene("C34AB1B41E5338431278C5A92E5D0FF72CD7", "Arogan", "Scene 1", 2),
  "To Canteen": scene("76D2A49285E5A646384A1C74F46E8E92656A", "Ke Kantin", "Intro Arrogant", 0),
  "Eat Alone": scene("1DE356C21CD73446B25B97A652852F31C360", "Makan sendiri", "Scene 1", 3),
  "Scene 2": scene("F9214CD60142454CE96B7728C88D7CC70DE8", "Scene 2", "Chapter 1", 2),
  "Scene 3": scene("4F4D60EE61D115457F68F7B1820869BBA5DE", "Scene 3", "Chapter 1", 6),
  "Arvan Stub": scene("D4FF80BF584A25483A4A6F267DAB82E7F92E", "Arvan", "Scene 3", 0),
  "Julius Stub": scene("A97BE52241C4F742A70A98A652537F0A260D", "Julius", "Scene 3", 1),
  "Reply Busy": scene("7CBE4A9B14B765449B5A3E3546EC7A5B227C", "Sibuk", "Scene 3", 2),
  "Reply Not Busy": scene("7EB097988A77D6406A3842A83BAB19510BBA", "Nggak Sibuk", "Scene 3", 3),
  "Confirm Not Busy": scene("114748195629A34E466A519401DCF9E54D99", "Oke,ngak sibuk", "Reply Not Busy", 0),
  "Scene 4": scene("318A5AB506EB0244434A27910166D538E6F7", "Scene 4", "Chapter 1", 7),
  "Answer Mother Call": scene("E8A8528927ACE8418339E5683C8AFC60747E", "Angkat telpon Mama", "Scene 4", 0),
  "Agree Come Home": scene(
    "0DE32E2D658CA54E3D7BB3F80CF08D8E8BE6",
    "Baik ma, aku pulang",
    "Answer Mother Call",
    0,
  ),
  "Obey Mother A": scene(
    "83C918D258BA014CF14B7776AE5B85EC7030",
    "Mama dulu, baru yang lain",
    "Agree Come Home",
    0,
  ),
  "Reason With Mother A": scene(
    "3F4EDB913C768446F628E817CCC71F62A7BC",
    "Ma, aku tidak akan meninggalkan mama, tetapi aku juga tidak bisa menomorsatukan mama",
    "Agree Come Home",
    1,
  ),
  "Apologize To Mother": scene(
    "DB7F73BC6917694AAC2B2EF565EBC0A74A23",
    "Minta maaf di depan kamar Mama",
    "Reason With Mother A",
    0,
  ),
  "Wait For Mother To Calm": scene(
    "2C9A3D929660B64176498C873311B14176B8",
    "Mengabaikan ibunya dan menunggu emosi ibunya menurun",
    "Reason With Mother A",
    1,
  ),
  "Decline Mother Busy": scene(
    "B3ED8AF738872840D70B199239BF1D772C6A",
    "Maaf, Ma. Aku lagi sibuk.",
    "Answer Mother Call",
    1,
  ),
  "Home Tonight": scene(
    "632931C1207E014C003B076423E804C820EA",
    "Lagi sibuk, Ma. Nanti malam aku pulang.",
    "Answer Mother Call",
    2,
  ),
  "Ignore Phone": scene("1C27F68E09CCB442D3888A048C4769D9B31D", "Tutup dan abaikan telpon", "Scene 4", 1),
  "Free For Shift": scene("3F35CB3B0C04F442F8787241375B6F0FCC97", "Kosong ko", "Ignore Phone", 0),
  "Decline Shift": scene(
    "1677C4838281F7410A7AD1B734AFFFB7CFA3",
    "Sorry ko, saya sibuk hari ini",
    "Ignore Phone",
    1,
  ),
  "Group Chat": scene("5E322468563DF145CD5B15739D69D7AE1017", "Percakapan kerja kelompok", "Scene 4", 2),
  "Group Work At Home": scene(
    "086B9DD78CC32247251938A6519235B8B081",
    "Kerja Kelompok di rumah",
    "Group Chat",
    0,
  ),
  "Scene 5": scene("5200CCB330CFC54670380B046EB98F000E90", "Scene 5", "Chapter 1", 8),
  "Hear Brother Out": scene("34FCD02E6AA32142495BD7A2FB58A46CE69E", "Ngak Sibuk kok", "Scene 5", 0),
  "Say It Was Wrong": scene("947E3FAA1AA44742AC1A1C290F2E0BFB8CF2", "Tentu", "Hear Brother Out", 0),
  "Say It Was Right": scene("9F058D091AAF424FDC499B01FEA0B59ACE21", "Ngak salah", "Hear Brother Out", 1),
  "Ask Brother": scene("F04BB4B038203945E7390B22D6946B07D5ED", "Coba", "Hear Brother Out", 2),
  "Advise Apology": scene("C05E01995481C542561804C61F600B379D71", "Pertama maaf", "Hear Brother Out", 3),
  "Forget It": scene("C626C6D63EFF03427C19E01715B29C66CF80", "Lupain", "Hear Brother Out", 4),
  "Another Time": scene("68E984C39C70B34E2A292321BD08B2DB737E", "L:ain x", "Scene 5", 1),
  "Scene 6": scene("2BEB46DF7627814AED2A5786EA3450551C30", "Scene 6", "Chapter 1", 12),
  "Low Boss Reputation": scene("EEC9DC978177B14ADE6B6D12EF32109A7F68", "Bos marah", "Scene 6", 0),
  "Call Boss": scene("495269001B4DC34C162818C2A0B7FD808446", "Telepon balik", "Low Boss Reputation", 0),
  "Accept Work": scene("2DFBE2EF75623043980AFA240421A19AB9BB", "Ganti jam", "Call Boss", 0),
  "Refuse Work": scene("CD794763308194497718318063B325A6CF86", "Nggak datang", "Call Boss", 1),
  "Ignore Stub": scene("3169FA2E619D024C16881082EDABFDA12491", "Abaikan", "Low Boss Reputation", 1),
  "Low Mother Reputation": scene("4FE899F855A3A04A9E79BCC5D9D79CD32B79", "Mama minta ditemani", "Scene 6", 1),
  "Leave For School": scene(
    "CBE684387224C8452B688E46990E31387EC9",
    "Mengabaikan ibunya dan berangkat ke sekolah",
    "Low Mother Reputation",
    0,
  ),
  "Go With Mother": scene("DDB7B6879CD1B343671A8531BCD1A5B96A37", "Di rumah aja", "Low Mother Reputation", 2),
  "Reason With Mother B": scene(
    "4BA6BAE15A66904A3A98E4A5259C67CD7D6D",
    "Ma, aku tidak akan meninggalkan mama, tetapi aku juga tidak bisa menomorsatukan mama",
    "Go With Mother",
    0,
  ),
  "Obey Mother B": scene(
    "913D2BE0380BF844C93A8B7120F32AB324BC",
    "Mama dulu, baru yang lain",
    "Go With Mother",
    1,
  ),
  "School Break": scene("4F3D5642763DB64C9E18CFF3F9927EA689B9", "Istirahat", "Scene 6", 4),
  "Group Work Success": scene("565CACE2458A2243FF8A07B7294F0DC541ED", "Selesai", "Scene 6", 4),
  "Good Reputation": scene("8E33A2D14AC2724E882A12C693A5DF52386D", "Diandalkan", "Scene 6", 4),
  "No Group Work Yet": scene("49DBC23C16092541E91B1442F6C435234159", "Belum mulai", "Scene 6", 5),
  "Cannot Join": scene(
    "8072DDBE6C7EF545387BE7A708FA63BF48F5",
    "Maaf, gue nggak bisa ikut.",
    "No Group Work Yet",
    1,
  ),
  "Rushed Group Work": scene("27AC2E3B68C43743A9187EE30A26DBCBB472", "Dikumpul besok", "Scene 6", 6),
  "Offer Help": scene(
    "7EE3AD3D6F5EA541537AD1074E5C85D51DCC",
    "Tanya siapa yang butuh bantuan.",
    "Rushed Group Work",
    0,
  ),
  "Talk To Julius": scene(
    "206383D0121DE440CC8BBDE8FD8FB549F0AC",
    "Samperin Julius. Pelan-pelan.",
    "Offer Help",
    1,
  ),
  "Focus On Own Work": scene(
    "C9CF1B1B30D1B543F4080C2467DDCD1184D6",
    "Kerjain bagian sendiri aja.",
    "Offer Help",
    2,
  ),
  "Prefer Reading": scene(
    "F3720744211596425F7A4495F66EC8EC166F",
    "Baca novelnya dulu sampai habis.",
    "Rushed Group Work",
    2,
  ),
};

/**
 * Scenes to which the story does not lead yet. The build reports neither these scenes nor those that follow them as
 * unreachable.
 */
export const waitingScenes: readonly string[] = [
  "Arvan Stub",
  "Julius Stub",
  "Group Chat",
  "Forget It",
  "Scene 6",
  "Ignore Stub",
  "School Break",
  "Group Work Success",
  "Good Reputation",
  "No Group Work Yet",
  "Rushed Group Work",
  "Offer Help",
  "Prefer Reading",
];

/** Name of a story scene. The build also uses this type for scenes that have a script but no entry in `storyScenes`. */
export type StorySceneName = keyof typeof storyScenes;
/**
 * Chapter names do not belong to this type, so `sceneUid("Chapter 1")` does not compile. Keep the
 * keys of the two tables distinct: a name in both would mean the menu, and the story scene could
 * not be reached through `sceneUid`.
 */
export type SceneName = ScreenName | StorySceneName;

/**
 * Accepts any string. Without an entry, "Scene 7" gets the first 36 digits of the SHA-256 hash of
 * "scene Scene 7" as its uid, its own name as index name, the parent "Chapter 1" and the order 0.
 * The same name gives the same uid each time, so nothing needs to be stored. A misspelled name
 * does not fail either, but yields the uid of a different scene.
 */
export function storyScene(name: string): StoryScene {
  // `Object.hasOwn` ignores inherited properties. A plain lookup of a scene called "constructor"
  // would find the function that every object literal inherits, and the scene would not get its
  // derived values. The check also justifies the cast, since `name` is then certainly a key.
  return Object.hasOwn(storyScenes, name)
    ? storyScenes[name as StorySceneName]
    : scene(uidFromName("scene", name), name, "Chapter 1", 0);
}

/** Returns the name that story scripts use for a scene. */
export const storySceneName = ({ uid, name }: Pick<StoryScene, "uid" | "name">): string =>
  Object.entries(storyScenes).find(([, scene]) => scene.uid === uid)?.[0] ?? name;

/**
 * Finds the uid in one of three places: "Title Screen" has it in `screenUids`, "Prologue" in its
 * entry of `storyScenes`, and a scene that has only a script gets the hash of its name.
 */
export function sceneUid(name: SceneName): string {
  // Menus must be tested first. `storyScene` does not know them, so it would answer "Load Menu"
  // with a hashed uid in place of the fixed one from the table, and no error would show the
  // mix-up.
  return Object.hasOwn(screenUids, name) ? screenUids[name as ScreenName] : storyScene(name).uid;
}
