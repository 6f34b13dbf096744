import { ClampToEdgeWrapping, ColorManagement, LinearFilter, LinearSRGBColorSpace, NearestFilter, RepeatWrapping, Texture, WebGLRenderer } from 'three';
import { stage } from '../stage/stage.ts';
import { textures3d } from '../stage/texture.ts';

/** Importing this module connects three.js to the canvas of the windows' renderer. Neither renderer converts colours. */
ColorManagement.enabled = false;
stage.connect3d((canvas, context) => {
  const three = new WebGLRenderer({ canvas, context, stencil: true });
  three.outputColorSpace = LinearSRGBColorSpace;
  three.autoClear = false;
  return three;
});

textures3d.make = ({ image, url }) => {
  const texture = new Texture(image as HTMLImageElement);
  texture.name = url;
  texture.generateMipmaps = false;
  // Both renderers share the decoded pictures, which begin with the top row and have premultiplied alpha.
  texture.flipY = false;
  texture.premultiplyAlpha = true;
  return texture;
};
textures3d.style = (texture, nearest, repeats) => {
  texture.magFilter = texture.minFilter = nearest ? NearestFilter : LinearFilter;
  texture.wrapS = texture.wrapT = repeats ? RepeatWrapping : ClampToEdgeWrapping;
  texture.needsUpdate = true;
};
