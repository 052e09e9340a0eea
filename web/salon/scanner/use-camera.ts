import { onBeforeUnmount, ref, type Ref } from 'vue'

/** Pause between two attempts to read a code, in milliseconds. */
const timeBetweenReads = 200

interface CodeReader {
  detect(source: HTMLVideoElement): Promise<{ rawValue: string }[]>
}
interface CodeReaders {
  new (): CodeReader
  getSupportedFormats(): Promise<string[]>
}

/**
 * Returns the browser's own code reader, which also reads bar codes. If the browser has none, returns a reader that only reads QR codes.
 */
async function createReader(): Promise<CodeReader> {
  const { BarcodeDetector: Own } = window as { BarcodeDetector?: CodeReaders }
  // Some browsers have a reader that supports no format at all.
  if (Own && (await Own.getSupportedFormats()).includes('qr_code')) return new Own()
  const { BarcodeDetector } = await import('qr/decode.js')
  return new BarcodeDetector()
}

/**
 * Shows the camera's picture in `video` after `startCamera` was called, and calls `onCode` with the text of the first code in it. The
 * camera stops then, and when the component is removed.
 */
export function useCamera(video: Ref<HTMLVideoElement | undefined>, onCode: (text: string) => void) {
  const state = ref<'starting' | 'running' | 'missing'>('starting')
  let stream: MediaStream | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let isStopped = false

  /**
   * Resolves when the camera is running, or when `state` is "missing" because it can't be used. A stopped camera can't be started again.
   */
  async function startCamera() {
    try {
      const [picture, reader] = await Promise.all([
        navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } }),
        createReader(),
      ])
      stream = picture
      if (isStopped || !video.value) return stopCamera()
      video.value.srcObject = stream
      await video.value.play()
      state.value = 'running'
      void readRepeatedly(reader)
    } catch {
      state.value = 'missing'
      stopCamera()
    }
  }

  async function readRepeatedly(reader: CodeReader) {
    const [code] = await reader.detect(video.value!).catch(() => [])
    if (isStopped) return
    if (!code?.rawValue) return void (timer = setTimeout(readRepeatedly, timeBetweenReads, reader))
    stopCamera()
    onCode(code.rawValue)
  }

  function stopCamera() {
    isStopped = true
    clearTimeout(timer)
    stream?.getTracks().forEach(track => track.stop())
  }
  onBeforeUnmount(stopCamera)

  return { state, startCamera, stopCamera }
}
