const SHOWN_MS = 5000;

/** What may have to be said before any text of the game has come. */
export const firstNotices = {
  cannotStart:
    "Veyla tidak bisa dimulai di browser ini. Perbarui browser atau sistem ponselmu, atau ketuk untuk mencoba lagi.",
  noLine: "Tidak ada sambungan. Dicoba terus; ketuk untuk mencoba sekarang.",
  pictureLost: "Gambarnya hilang dan belum kembali. Ketuk di sini untuk memuat ulang.",
};

let notice: HTMLElement | null = null;

/**
 * Tells the player something over the picture for a few seconds; taps go through it. With something to do on a tap
 * it stays until then, or until `hideNotice`. It takes the place of the last notice.
 */
export function showNotice(text: string, onTap?: () => void): void {
  notice?.remove();
  notice = document.createElement("div");
  notice.setAttribute("role", "alert");
  notice.textContent = text;
  notice.style.cssText =
    "position:fixed;left:50%;top:8%;transform:translateX(-50%);max-width:80%;padding:12px 20px;border-radius:8px;" +
    "background:rgba(30,30,36,0.92);color:white;font:18px/1.4 sans-serif;text-align:center;z-index:10";
  notice.style.pointerEvents = onTap ? "auto" : "none";
  notice.onclick = () => onTap?.();
  document.body.append(notice);
  if (!onTap) setTimeout((shown: HTMLElement) => shown.remove(), SHOWN_MS, notice);
}

export function hideNotice(): void {
  notice?.remove();
}
