import { ShellError } from '../container/results'
import { ensurePermission } from '../permissions/permissions'
import { phone } from '../services'
import type { Handlers } from './handlers'
import { pathToBase64, removeTempFile } from './picture-files'

type Recording = Parameters<Parameters<typeof phone.recorder.onStop>[0]>[0]

function runRecorder(work: () => void) {
  try {
    work()
  } catch {
    throw new ShellError('mapp_err', 'Get Recorder Manager fail!')
  }
}

/** Stops recording. Returns the path, duration (in milliseconds) and size (in bytes) of the recording; the caller deletes the file. */
async function stopRecorder() {
  let cleanups: (() => void)[] = []
  try {
    return await new Promise<Recording>((resolve, reject) => {
      cleanups = [phone.recorder.onStop(resolve), phone.recorder.onError(() => reject(new ShellError('mapp_err', 'Record error!')))]
      runRecorder(() => phone.recorder.stop())
    })
  } finally {
    cleanups.forEach(cleanup => cleanup())
  }
}

export const recorderEvents: Handlers = {
  /** Tells the page that a recorder exists. The page can't record with this object, because it receives it as JSON. */
  getRecorderManager: () => ({ data: phone.recorder }),

  async startRecord(params) {
    if (!(await ensurePermission('Microphone'))) throw new ShellError('mapp_err', 'No microphone permission!')
    runRecorder(() => phone.recorder.start(params ?? {}))
    return { data: 'success' }
  },

  async endRecord() {
    const { tempFilePath, duration, fileSize } = await stopRecorder()
    try {
      return { data: { tempFilePath, duration, fileSize, audioContent: await pathToBase64(tempFilePath) } }
    } catch {
      throw new ShellError('mapp_err', 'Read Recorder file fail!')
    } finally {
      await removeTempFile(tempFilePath)
    }
  },
}
