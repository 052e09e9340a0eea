/**
 * Draws the sample pictures on canvases, as a diagonal gradient with two pale circles, and encodes
 * them as JPEG data URLs. The first call does this work; later calls return the same array from
 * `drawn`.
 */
const photos = [
  { name: 'Portrait', width: 3024, height: 4032, colours: ['#f6c9bd', '#8b4a55'] },
  { name: 'Treatment room', width: 4032, height: 3024, colours: ['#bfe0d4', '#37625a'] },
  { name: 'Screenshot', width: 750, height: 1624, colours: ['#d5def7', '#4c5f9e'] },
  { name: 'Small picture', width: 300, height: 300, colours: ['#fbe3b6', '#b07c37'] },
]

let drawn: { name: string; address: string }[] | undefined

/** Returns sample pictures in the sizes of real photos, each with its name and data URL. */
export const getSamplePhotos = () =>
  (drawn ??= photos.map(({ name, width, height, colours }) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')!
    const ground = context.createLinearGradient(0, 0, width, height)
    // The index serves as the stop's offset, 0 or 1. A third colour would be out of range and
    // throw.
    colours.forEach((colour, index) => ground.addColorStop(index, colour))
    context.fillStyle = ground
    context.fillRect(0, 0, width, height)
    context.fillStyle = 'rgba(255, 255, 255, .75)'
    // The shorter side sets the radii in both orientations: 3024 × 4032 gives about 484 and 907
    // pixels.
    const unit = Math.min(width, height)
    for (const [y, size] of [
      [0.42, 0.16],
      [0.85, 0.3],
    ] as const) {
      context.beginPath()
      context.arc(width / 2, height * y, unit * size, 0, 2 * Math.PI)
      context.fill()
    }
    return { name, address: canvas.toDataURL('image/jpeg', 0.9) }
  }))
