export function samplePicture(width: number, height: number, hue = 12) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d')!
  const ground = context.createLinearGradient(0, 0, width, height)
  ground.addColorStop(0, `hsl(${hue} 70% 88%)`)
  ground.addColorStop(1, `hsl(${hue + 40} 60% 72%)`)
  context.fillStyle = ground
  context.fillRect(0, 0, width, height)
  context.strokeStyle = 'rgba(255, 255, 255, .8)'
  context.lineWidth = width / 100
  for (let ring = 1; ring < 6; ring++) {
    context.beginPath()
    context.arc(width / 2, height / 2, (Math.min(width, height) / 12) * ring, 0, 7)
    context.stroke()
  }
  context.fillStyle = '#444'
  context.font = `${width / 16}px sans-serif`
  context.fillText(`${width} x ${height}`, width / 20, width / 10)
  return canvas.toDataURL('image/jpeg', 0.8)
}
