import { nativeImagePicker } from '@/core/phone/plugin'
import { whileLoading } from '../requests/while-loading'
import { pickPictures } from './pick-pictures'
import { longestSides } from './picture-sizes'
import { scalePicture } from './scale-picture'

/** A picture to upload: base64 text from the phone app or a canvas, or a file from a browser. */
export type ChosenPicture = string | Blob

/**
 * Lets the user choose one picture from album or camera, and limits its width and height to `longest` pixels. Returns `undefined` if the
 * user cancels, but never settles in older browsers, which don't report that. Shows the loading dialog while the picture is being scaled,
 * and rejects if the user goes back meanwhile (`whileLoading`). In the phone app, the user also crops the picture: to a square or, with
 * `whole`, to any shape without the limit. If the picture can't be read, rejects in a browser, but returns `undefined` in the phone app.
 */
export async function choosePicture({ longest = longestSides.portrait, whole = false } = {}): Promise<ChosenPicture | undefined> {
  if (navigator.appplugin) {
    const box = { sourceType: 'All', imgSize: whole ? [0] : [longest, longest] }
    return new Promise(resolve => nativeImagePicker(box, resolve, () => resolve(undefined)))
  }
  const [file] = await pickPictures()
  return file && whileLoading(scalePicture(file, longest))
}
