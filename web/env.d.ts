/// <reference types="vite/client" />

/** The build's name and time, such as qyr-CRM_20260323211916. */
declare const __BUILD_VERSION__: string

/** The app's glyphs as one SVG of symbols, to be put into the document. */
declare module 'virtual:icons' {
  const sprite: string
  export default sprite
}
