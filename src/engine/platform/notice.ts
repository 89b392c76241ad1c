const SHOWN_MS = 5000;

/** Texts for problems that can occur before the game's own texts have loaded. */
export const builtInNotices = {
  cannotStart:
    "Veyla tidak bisa dimulai di browser ini. Perbarui browser atau sistem ponselmu, atau ketuk untuk mencoba lagi.",
  offline: "Tidak ada sambungan. Dicoba terus; ketuk untuk mencoba sekarang.",
  contextLost: "Gambarnya hilang dan belum kembali. Ketuk di sini untuk memuat ulang.",
};

/**
 * Shows a text above the canvas for five seconds; taps pass through it. A notice with `onTap` stays until the caller
 * removes it. A new notice replaces one with the same text.
 */
export function showNotice(text: string, onTap?: () => void): HTMLElement {
  const column = document.getElementById("gameNotices") ?? createNoticeColumn();
  for (const shown of column.children) if (shown.textContent === text) shown.remove();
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
  // Insert the notices as the first element: the host page's CSS hides its own message with `~`, which only selects
  // later elements.
  document.body.prepend(column);
  return column;
}
