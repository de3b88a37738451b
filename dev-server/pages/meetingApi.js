// Replaces Jitsi's script for native apps: shows the meeting's page, and passes its events on.

const eventNames = {
  'video-conference-joined': 'videoConferenceJoined',
  'video-ready-to-close': 'readyToClose',
};

window.JitsiMeetExternalAPI = class {
  listeners = {};

  constructor(host, { roomName, parentNode, width, height }) {
    const frame = document.createElement('iframe');
    Object.assign(frame, { width, height, allow: 'camera; microphone' });
    frame.src = `//${host}/${roomName}`;
    frame.style.border = 0;
    window.addEventListener('message', ({ source, data }) => {
      if (source !== frame.contentWindow) return;
      const { method, params } = JSON.parse(data);
      if (method === '__ready__') source.postMessage(data, '*');
      this.listeners[eventNames[params.data.name]]?.();
    });
    parentNode.append(frame);
  }

  addListener(name, listener) {
    this.listeners[name] = listener;
  }
};
