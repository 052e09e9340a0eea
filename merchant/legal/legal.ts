import { readFileSync } from 'node:fs'
import type { FastifyInstance } from 'fastify'
import { escape } from '../simulated-wecom/page'

const read = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')
const look = read('./look.css')

const page = (title: string, text: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${look}</style>
<h1>${title}</h1>
${text}
</html>`

const documents = {
  privacypolicy_app: page('隐私政策', read('./privacy-policy.html')),
  useragreement_app: page('用户协议', read('./user-agreement.html')),
}

export function addLegalPages(app: FastifyInstance) {
  for (const [name, text] of Object.entries(documents)) {
    app.get<{ Querystring: { tvname?: string } }>(`/app/copyright/notice/${name}.html`, ({ query }, reply) =>
      reply.type('text/html').send(text.replaceAll('{name}', () => escape(query.tvname || 'Quorvia'))),
    )
  }
}
