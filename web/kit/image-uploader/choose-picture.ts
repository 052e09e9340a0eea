import { nativeImagePicker } from '@/core/phone/plugin'
import { pickPictures } from './pick-pictures'
import { scalePicture } from './scale-picture'

/** A picture to upload: base64 text from the phone app or a canvas, or a file from a browser. */
export type ChosenPicture = string | Blob

/**
 * Lets the user choose one picture from album or camera. Resolves with `undefined` if the user cancels, and rejects if the file can't be
 * read. `longest` is the maximum width and height in pixels. The phone app also crops the picture to a square; with `whole`, it returns the
 * picture in full size.
 */
export async function choosePicture({ longest = 1024, whole = false } = {}): Promise<ChosenPicture | undefined> {
  if (navigator.appplugin) {
    const box = { sourceType: 'All', imgSize: whole ? [0] : [longest, longest] }
    return new Promise(resolve => nativeImagePicker(box, resolve, () => resolve(undefined)))
  }
  const [file] = await pickPictures()
  return file && scalePicture(file, longest)
}
