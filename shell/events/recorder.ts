import { ShellError } from '../container/results'
import { ensurePermission } from '../permissions/permissions'
import { phone } from '../services'
import type { Handlers } from './handlers'
import { pathToBase64 } from './picture-files'

type Recording = Parameters<Parameters<typeof phone.recorder.onStop>[0]>[0]

/** Tells a recorder that can't be had from one that fails at its work. */
function operate(work: () => void) {
  try {
    work()
  } catch {
    throw new ShellError('mapp_err', 'Get Recorder Manager fail!')
  }
}

async function stopRecorder() {
  let endings: (() => void)[] = []
  try {
    return await new Promise<Recording>((resolve, reject) => {
      endings = [
        phone.recorder.onStop(resolve),
        phone.recorder.onError(() => reject(new ShellError('mapp_err', 'Record error!'))),
      ]
      operate(() => phone.recorder.stop())
    })
  } finally {
    endings.forEach(end => end())
  }
}

/** The phone's one recorder. */
export const recorderEvents: Handlers = {
  /** Only tells that there is one: what the page gets can record nothing. */
  getRecorderManager: () => ({ data: phone.recorder }),

  async startRecord(params) {
    if (!(await ensurePermission('Microphone'))) throw new ShellError('mapp_err', 'No microphone permission!')
    operate(() => phone.recorder.start(params ?? {}))
    return { data: 'success' }
  },

  /** The recording itself goes to the page; its file is needed no longer. */
  async endRecord() {
    const { tempFilePath, duration, fileSize } = await stopRecorder()
    try {
      return { data: { tempFilePath, duration, fileSize, audioContent: await pathToBase64(tempFilePath) } }
    } catch {
      throw new ShellError('mapp_err', 'Read Recorder file fail!')
    } finally {
      await phone.files.remove(tempFilePath)
    }
  },
}
