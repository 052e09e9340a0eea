/** JPEG quality. Codes stay readable, and phones encode a JPEG much faster than a PNG. */
const quality = 0.92

/** Converts a poster to a data URL, which phones can share. Resolves with "" if there isn't enough memory. */
export const encodePoster = (canvas: HTMLCanvasElement) =>
  new Promise<string>(resolve => {
    const reader = new FileReader()
    reader.onloadend = () => resolve((reader.result as string | null) ?? '')
    canvas.toBlob(picture => (picture ? reader.readAsDataURL(picture) : resolve('')), 'image/jpeg', quality)
  })
