import { createFiles } from '../../files'
import { idbStore } from '../idb-store'

/** A worker that reads installed files: each line asks by path, and takes the content through the port it sends along. */
const files = createFiles(idbStore())

addEventListener('message', ({ ports: [line] }: MessageEvent) => {
  line!.onmessage = async ({ data: path, ports: [answer] }: MessageEvent<string>) => {
    const content = await files.readBytes(`_www${path}`).catch(() => undefined)
    answer!.postMessage(content, content ? [content.buffer] : [])
  }
})
