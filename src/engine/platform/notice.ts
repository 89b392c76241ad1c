const SHOWN_MS = 5000;

/** What may have to be said before any text of the game has come. */
export const builtInNotices = {
  cannotStart:
    "Veyla tidak bisa dimulai di browser ini. Perbarui browser atau sistem ponselmu, atau ketuk untuk mencoba lagi.",
  offline: "Tidak ada sambungan. Dicoba terus; ketuk untuk mencoba sekarang.",
  contextLost: "Gambarnya hilang dan belum kembali. Ketuk di sini untuk memuat ulang.",
};

/**
 * Tells the player something over the picture for a few seconds; taps go through it. With something to do on a tap it
 * stays until whoever has shown it removes it. Several stand below one another, none twice.
 */
export function showNotice(text: string, onTap?: () => void): HTMLElement {
  const column = document.getElementById("gameNotices") ?? createNoticeColumn();
  for (const last of column.children) if (last.textContent === text) last.remove();
  const notice = document.createElement("div");
  notice.setAttribute("role", "alert");
  notice.textContent = text;
  notice.style.cssText =
    "padding:12px 20px;border-radius:8px;background:rgba(30,30,36,0.92);color:white;font:18px/1.4 sans-serif;text-align:center";
  column.append(notice);
  if (onTap) {
    notice.style.pointerEvents = "auto";
    notice.onclick = onTap;
  } else {
    setTimeout(() => notice.remove(), SHOWN_MS);
  }
  return notice;
}

function createNoticeColumn(): HTMLElement {
  const column = document.createElement("div");
  column.id = "gameNotices";
  column.style.cssText =
    "position:fixed;inset:8% 10% auto;display:grid;justify-items:center;gap:8px;pointer-events:none;z-index:10";
  // What comes behind it can give way: the page hides there what it has told itself.
  document.body.prepend(column);
  return column;
}
