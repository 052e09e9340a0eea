const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** Text for use in a page, between tags or in a quoted attribute. */
export const escape = (text: unknown) => String(text ?? '').replace(/[&<>"']/g, sign => escapes[sign])

/** A small page of a stand-in, as plain as the systems it stands for are different. */
export const plainPage = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escape(title)}</title>
<style>
  body { margin: 0; padding: 24px 16px; font: 16px/1.5 system-ui, sans-serif; color: #333; background: #f5f6f8 }
  main { max-width: 520px; margin: 0 auto }
  h1 { font-size: 20px; margin: 0 0 4px } p { margin: 0 0 16px; color: #666a73 }
  a, button { display: flex; justify-content: space-between; gap: 12px; width: 100%; box-sizing: border-box; min-height: 48px;
    margin: 0 0 8px; padding: 12px 16px; border: 0; border-radius: 10px; font: inherit; color: inherit; text-align: left;
    text-decoration: none; background: #fff; cursor: pointer }
  a small, button small { color: #9a9ea8 } label { display: block; margin: 0 0 16px }
  select { width: 100%; min-height: 48px; margin-top: 4px; padding: 0 12px; border: 1px solid #eceef2; border-radius: 10px;
    font: inherit; background: #fff }
</style>
${body}
</html>`
