import { createFiles } from '../../files'
import { createIdbStore } from '../idb-store'

/**
 * Worker that reads installed files. Each port receives paths and responds with file contents through the port sent
 * with the path.
 */
const files = createFiles(createIdbStore())

addEventListener('message', ({ ports: [line] }: MessageEvent) => {
  line!.onmessage = async ({ data: path, ports: [answer] }: MessageEvent<string>) => {
    const content = await files.readBytes(`_www${path}`).catch(() => undefined)
    answer!.postMessage(content, content ? [content.buffer] : [])
  }
})
