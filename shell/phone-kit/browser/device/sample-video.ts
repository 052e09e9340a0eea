/**
 * Films a canvas on which a ball moves along a wave for about a second, and returns an object URL
 * of the video. The drawing interval of 40 ms matches the stream's 25 frames per second. The URL
 * keeps the video in memory until it is revoked.
 */
export async function recordSampleVideo() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 240 })
  const context = canvas.getContext('2d')!
  const camera = new MediaRecorder(canvas.captureStream(25))
  const parts: Blob[] = []
  camera.ondataavailable = ({ data }) => parts.push(data)

  let frame = 0
  const filming = setInterval(() => {
    context.fillStyle = '#bfe0d4'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.fillStyle = '#37625a'
    context.beginPath()
    context.arc(20 + 11 * frame++, 120 - 60 * Math.sin(frame / 4), 20, 0, 2 * Math.PI)
    context.fill()
  }, 40)
  camera.start()
  await new Promise(resolve => setTimeout(resolve, 1000))
  clearInterval(filming)
  // The recorder delivers its last data before the stop event, so `parts` is complete only after
  // this wait.
  await new Promise(resolve => {
    camera.onstop = resolve
    camera.stop()
  })
  return URL.createObjectURL(new Blob(parts, { type: camera.mimeType }))
}
