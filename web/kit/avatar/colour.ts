const colours = ['#f5a3b5', '#8fb8f0', '#8ccfb7', '#f3b98a', '#b9a5ec', '#8fcbd6'] as const

export function avatarColour(id: number | string = 0) {
  const sum = [...String(id)].reduce((sum, character) => sum + character.charCodeAt(0), 0)
  return colours[sum % colours.length]!
}
