import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import type { FastifyInstance } from 'fastify'

/** Whether a sent name can be part of a file's path without leading to another folder. */
const isPlainName = (name: unknown): name is string => typeof name === 'string' && /^[\w-][\w.-]*$/.test(name)

/**
 * Adds the endpoints from which phones update the web app, below `/upgrade`. `folder` contains what `npm run package` has written: a
 * directory for each package id, with the packages and the name of the latest version.
 */
export function addUpgrades(app: FastifyInstance, folder: string) {
  function readLatestVersion(id: string) {
    const file = join(folder, id, 'latest.txt')
    return existsSync(file) ? readFileSync(file, 'utf8').trim() : undefined
  }

  app.post('/upgrade/getAppVersion', async request => {
    const { version, id } = (request.body ?? {}) as { version?: unknown; id?: unknown }
    if (!isPlainName(id)) return { code: 2, message: 'There is no such package.' }
    const newest = readLatestVersion(id)
    if (!newest || newest === version) return { code: 1 }
    return { code: 0, content: { url: `${request.protocol}://${request.host}/upgrade/${id}/${newest}.zip` } }
  })

  app.get('/upgrade/:id/:file', async (request, reply) => {
    const { id, file } = request.params as { id: string; file: string }
    const path = join(folder, id, file)
    if (!isPlainName(id) || !isPlainName(file) || !existsSync(path)) return reply.callNotFound()
    // Phones need the length to show the progress of the download.
    return reply.type('application/zip').header('content-length', statSync(path).size).send(createReadStream(path))
  })
}
