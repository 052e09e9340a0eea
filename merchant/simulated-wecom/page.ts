/**
 * Turns texts and a body into a complete HTML page with shared styles. `plainPage` escapes the
 * title but inserts the body as it is, so callers must pass their values through `escape` first.
 * The pattern in `escape` matches exactly the five keys of this table; a new sign has to be added
 * to both. `a<b` becomes `a&lt;b`, and null becomes an empty text.
 */
const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** Escapes a text for HTML, for use between tags or in a quoted attribute. */
export const escape = (text: unknown) => String(text ?? '').replace(/[&<>"']/g, sign => escapes[sign]!)

/** `body` is HTML. */
export const plainPage = (title: string, body: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<title>${escape(title)}</title>
<style>
  body { margin: 0; padding: 24px 16px; font: 16px/1.5 system-ui, sans-serif; color: #333; background: #f5f6f8 }
  main { max-width: 520px; margin: 0 auto }
  h1 { margin: 0 0 4px; font-size: 20px }
  p, small { color: #666a73 }
  p { margin: 0 0 16px }
  label { display: block; margin: 0 0 16px }
  button, select { width: 100%; min-height: 48px; margin: 0 0 8px; padding: 0 16px; border: 1px solid #eceef2;
    border-radius: 10px; font: inherit; color: inherit; background: #fff }
  button { display: flex; justify-content: space-between; align-items: center; gap: 12px; cursor: pointer }
</style>
${body}
</html>`
