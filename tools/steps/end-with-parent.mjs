// This module is loaded into child processes. It ends them when the parent process ends, even if that crashes.
process.on('disconnect', () => process.exit())
process.channel?.unref()
