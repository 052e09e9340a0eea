// Preloaded into child processes to end them when their parent ends, even if it crashes.
process.on('disconnect', () => process.exit())
process.channel?.unref()
