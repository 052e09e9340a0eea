/*
 * Replaces the microphone by a calculated sound. `start` only notes the time; `stop` makes a tone
 * from the elapsed time, writes it to a file and then tells the stop listeners. The two share
 * `startedAt`, where 0 means that nothing is being recorded.
 */
import type { Files, PhoneError, Recorder } from '../phone'

type Recording = Parameters<Parameters<Recorder['onStop']>[0]>[0]

const rate = 8000

/** Returns the bytes of a WAV file with a tone, since the computer may have no microphone. */
function createTone(seconds: number) {
  const samples = Math.round(rate * seconds)
  // The header takes 44 bytes and each sample one byte, so one second gives 8000 samples and 8044
  // bytes.
  const bytes = new DataView(new ArrayBuffer(44 + samples))
  const text = (at: number, letters: string) => [...letters].forEach((letter, index) => bytes.setUint8(at + index, letter.charCodeAt(0)))
  text(0, 'RIFF')
  // Counts the bytes after this field, which are 8 fewer than the file has: 8036 for one second.
  bytes.setUint32(4, 36 + samples, true)
  text(8, 'WAVEfmt ')
  bytes.setUint32(16, 16, true)
  bytes.setUint16(20, 1, true)
  bytes.setUint16(22, 1, true)
  bytes.setUint32(24, rate, true)
  bytes.setUint32(28, rate, true)
  bytes.setUint16(32, 1, true)
  bytes.setUint16(34, 8, true)
  text(36, 'data')
  bytes.setUint32(40, samples, true)
  // Unsigned 8-bit samples have their zero line at 128, so this 440 Hz tone swings between 108 and
  // 148.
  for (let i = 0; i < samples; i++) bytes.setUint8(44 + i, 128 + 20 * Math.sin((i / rate) * 440 * 2 * Math.PI))
  return new Uint8Array(bytes.buffer)
}

/** Simulates the recorder. A recording contains a tone and is as long as the time between start and stop, at most a minute. */
export function createSimulatedRecorder(files: Files): Recorder {
  const stopListeners = new Set<(recording: Recording) => void>()
  const errorListeners = new Set<(error: PhoneError) => void>()
  let startedAt = 0

  const listen =
    <Listener>(listeners: Set<Listener>) =>
    (listener: Listener) => {
      listeners.add(listener)
      // Ends the subscription. A function that was added twice is in the set once, so one call
      // removes it completely.
      return () => void listeners.delete(listener)
    }

  return {
    start: () => void (startedAt = Date.now()),
    stop() {
      if (!startedAt) return errorListeners.forEach(listener => listener({ errMsg: 'operateRecorder:fail not recording' }))
      const duration = Date.now() - startedAt
      // Reset before the file is written, so that a second `stop` reports an error instead of
      // making another recording.
      startedAt = 0
      const content = createTone(Math.min(duration / 1000, 60))
      const path = `_doc/cache/record-${Date.now()}.wav`
      void files
        .write(path, content)
        .then(() =>
          stopListeners.forEach(listener => listener({ tempFilePath: files.toAbsolute(path), duration, fileSize: content.length })),
        )
    },
    onStop: listen(stopListeners),
    onError: listen(errorListeners),
  }
}
